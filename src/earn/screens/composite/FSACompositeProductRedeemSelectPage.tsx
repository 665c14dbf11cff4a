/*
 * Lets the user tick the invested parts of a portfolio, and passes their ids on to a confirmation
 * page. The page type decides the title, the note and which confirmation follows; the form is the
 * same for both. The form holds the ticked ids and also the amounts edited on the next page, which
 * come back through a callback, so both are still there when the user returns.
 */
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { CheckBox } from '@/component/choice/CheckBox';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { SheetFooter } from '@/component/sheet/SheetFooter';
import { hasInvestment, investedInPart, sumOf } from '@/earn/composite/parts';
import { SortKey } from '@/earn/composite/sortParts';
import { PartColumns, useSortedParts } from './PartColumns';
import { PartRow } from './PartRow';
import { type Portfolio, PortfolioPage } from './PortfolioPage';
import { FSACompositeProductRedeemSelectPageType, type RedeemedPart } from './routes';
import { useCoinFormatters } from './useCoinFormatters';

/**
 * These values serve as the keys of the table below and are compared with the route's page type.
 */
const { redeem, change } = FSACompositeProductRedeemSelectPageType;
/**
 * The form looks up its page type here without a fallback, so each type needs an entry. `as const`
 * keeps the texts as literal types, which lets the compiler check them as text keys and route
 * names.
 */
const pageTypes = {
  [redeem]: {
    title: 'redeem',
    note: 'fsa_composite_redeem_note',
    confirmPage: 'FSACompositeProductRedeemConfirmPage',
  },
  [change]: {
    title: 'fsa_composite_change',
    note: 'fsa_composite_change_note',
    confirmPage: 'FSACompositeProductChangePortfolioConfirmPage',
  },
} as const;

interface Props extends Portfolio {
  pageType: FSACompositeProductRedeemSelectPageType;
}

const PartSelectionForm = ({ product, parts, pageType }: Props) => {
  const style = useStyle(styles);
  const { st, coin, plainAmount, rates, formatAmount } = useCoinFormatters(product.coin);
  // Holds ids instead of parts, so the selection still applies when the portfolio is loaded again
  // with new objects.
  const [partIds, setPartIds] = useState<readonly string[]>([]);
  /** Amounts that the user has changed on the confirmation page. Stored here for when the user comes back to it. */
  const [changes, setChanges] = useState<Readonly<Record<string, RedeemedPart>>>({});
  const { sorted, columns } = useSortedParts(parts);
  const { note, confirmPage } = pageTypes[pageType];
  // Just parts with an investment can be ticked, though the sorting runs over all of them.
  const rows = sorted.filter(hasInvestment);
  // Derived from the rows, so an id whose investment has disappeared no longer counts for the sum,
  // the button or the next page, even though it is still in `partIds`.
  const selectedParts = rows.filter((part) => partIds.includes(part.product.product_id));
  // The selected parts are a subset of the rows, so equal lengths mean that all are ticked. With 2
  // of 3 ticked, the box is off, and a tap on it selects all 3.
  const isAll = selectedParts.length === rows.length;
  // An unknown investment is NaN. One such part is enough to report a loading failure for an empty
  // list, because saying that there is nothing to redeem could be wrong.
  const areInvestmentsKnown = parts.every((part) => !investedInPart(part).isNaN());
  const emptyText = areInvestmentsKnown ? 'fm_redeem_no_redeemable_asset' : 'list_load_failed_empty';
  // This return has to stay below the hooks, as React needs the same hooks to run in each render,
  // including one in which the rows disappear.
  if (!rows.length) return <EmptyComponent text={st(emptyText)} style={style.empty} />;
  // Works on the previous state, so that quick taps don't overwrite each other. It returns a new
  // array: tapping b turns a, b into a, and tapping it again restores it at the end.
  const toggle = (id: string) =>
    setPartIds((previous) =>
      previous.includes(id) ? previous.filter((previousId) => previousId !== id) : [...previous, id],
    );
  // The sum and the button are outside the scroll view, so they stay visible however long the list
  // is.
  return (
    <>
      <ScrollView contentContainerStyle={style.page}>
        <Text style={style.note}>{st(note)}</Text>
        <CheckBox
          checked={isAll}
          onPress={(isOn) => setPartIds(isOn ? rows.map((part) => part.product.product_id) : [])}
          label={st('fsa_composite_all')}
          style={style.all}
        />
        <PartColumns {...columns} last={[{ title: coin, key: SortKey.investment }]} />
        {rows.map((part) => {
          const { product_id: id } = part.product;
          return (
            <PartRow
              key={id}
              product={part.product}
              middle={rates(part)}
              end={{ value: plainAmount(investedInPart(part)) }}
              isSelected={partIds.includes(id)}
              onPress={() => toggle(id)}
            />
          );
        })}
      </ScrollView>
      <View style={style.total}>
        <Text style={style.note}>{st('fsa_composite_total')}</Text>
        <Text style={style.sum}>{formatAmount(sumOf(selectedParts.map(investedInPart)))}</Text>
      </View>
      <SheetFooter
        actions={[
          {
            text: st('fsa_composite_next'),
            disabled: !selectedParts.length,
            // Hands over the stored changes along with their setter. Entries of parts that were
            // unticked later may remain in the record; the redemption page ignores them, as it
            // builds its lines from `partIds`.
            onPress: () =>
              navigate(confirmPage, {
                productId: product.product_id,
                partIds: selectedParts.map((part) => part.product.product_id),
                changes,
                onChange: setChanges,
              }),
          },
        ]}
      />
    </>
  );
};

/**
 * Passed as props instead of being read from the route, because the redemption confirmation shows
 * this selection, too, when its own route has no part ids.
 */
interface SelectionProps {
  productId: string;
  pageType: FSACompositeProductRedeemSelectPageType;
}
/** Selects the parts of a portfolio to redeem, or whose money will be moved to other parts. */
export const PartSelection = ({ productId, pageType }: SelectionProps) => {
  const st = useStr();
  return (
    <PortfolioPage title={st(pageTypes[pageType].title)} productId={productId}>
      {(portfolio) => <PartSelectionForm {...portfolio} pageType={pageType} />}
    </PortfolioPage>
  );
};

export default function FSACompositeProductRedeemSelectPage() {
  const { productId = '', pageType } = useParams('FSACompositeProductRedeemSelectPage') ?? {};
  // Anything other than `change`, including a missing page type, means redeeming, so the lookup in
  // `pageTypes` finds an entry.
  return <PartSelection productId={productId} pageType={pageType === change ? change : redeem} />;
}

/**
 * Tabular digits have equal widths, so the sum doesn't jitter while parts are ticked.
 */
const styles = createStyles((t) => ({
  page: { gap: 8, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  empty: { paddingTop: 96 },
  note: { ...font.label, color: t.secondary },
  all: { paddingVertical: 12 },
  total: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
    paddingTop: 12,
    paddingHorizontal: 16,
    borderTopWidth: 1,
    borderColor: t.divider,
  },
  sum: { ...font.large, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
}));
