/*
 * Shows the unclaimed profit of each part of a portfolio and claims the selected ones in a single
 * request. `Profits` derives everything from the loaded parts and one piece of state, the
 * deselected ids: first the rows with a profit, then the selected parts, then the total and the
 * request. Because nothing derived is stored, the rows, the sums and the ids that are sent can't
 * disagree. The sheet closes itself once the claim may have succeeded.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { CheckBox } from '@/component/choice/CheckBox';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { type PortfolioPart, sumOf } from '@/earn/composite/parts';
import { earnLockKey } from '@/earn/money/changeEarn';
import { claim } from '@/earn/money/claim';
import { StakingModuleTag } from '@/earn/terms';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { PartRow } from './PartRow';
import { type Portfolio, PortfolioLoader } from './PortfolioPage';
import { useCoinFormatters } from './useCoinFormatters';

interface Props {
  /**
   * Id of the portfolio. The ids of its parts come from the loaded data.
   */
  productId: string;
  /** Closes the sheet. */
  onDone: () => void;
}

/** Unclaimed profit of a part of the portfolio. `NaN` if unknown. */
const profitOf = ({ unclaimed }: PortfolioPart) => new SafeDecimal(orNaN(unclaimed?.amount));

const Profits = ({ product, parts, onDone }: Portfolio & Pick<Props, 'onDone'>) => {
  const style = useStyle(styles);
  const { st, formatAmount, plainAmount, coin } = useCoinFormatters(product.coin);
  // The lock is that of the whole portfolio, as one request covers several parts.
  const isBusy = useBusy(earnLockKey(product.product_id));
  // Keeping the deselected ids instead of the selected ones means that everything starts selected,
  // and that a part whose profit appears later is selected too. Ids that no longer match a row do
  // no harm, as they are only used to exclude rows. The "all" checkbox relies on this: switching
  // it on empties the list, switching it off fills it with the ids of all rows.
  const [deselectedIds, setDeselectedIds] = useState<readonly string[]>([]);
  // Unknown profits can be claimed, too: `total` is then NaN, and the button remains enabled.
  const rows = parts.filter((part) => !profitOf(part).isZero());
  // Taken from `rows`, not `parts`, so a part known to have no profit is never sent. With profits
  // of 3, 0 and 2 there are two rows; deselecting the last leaves one selected part and a total of
  // 3.
  const selectedParts = rows.filter((part) => !deselectedIds.includes(part.product.product_id));
  const total = sumOf(selectedParts.map(profitOf));
  // The updater form builds on the latest state, so two quick taps both count. Starting from [a],
  // toggling b gives [a, b], and toggling a then gives [b].
  const toggle = (id: string) =>
    setDeselectedIds((previous) =>
      previous.includes(id) ? previous.filter((previousId) => previousId !== id) : [...previous, id],
    );
  const send = async () => {
    // `productIds` names the parts to claim from, `portfolioId` the portfolio that they belong to.
    const outcome = await claim({
      tag: StakingModuleTag.fsArbitrageV2,
      productIds: selectedParts.map((part) => part.product.product_id),
      portfolioId: product.product_id,
    });
    // Otherwise the sheet stays open and keeps the selection, so the user can try again.
    if (mayHaveSucceeded(outcome)) onDone();
  };
  return (
    <SheetFrame
      title={st('fsa_claim_profit')}
      onClose={onDone}
      actions={[
        {
          text: st('earn_claim_amount', { amount: formatAmount(total) }),
          loading: isBusy,
          disabled: total.isZero(),
          onPress: () => void send(),
        },
      ]}
    >
      {rows.length ? (
        <View style={style.list}>
          <HorizontalTips text={st('earn_claim_warning')} />
          <CheckBox
            checked={selectedParts.length === rows.length}
            onPress={(isOn) => setDeselectedIds(isOn ? [] : rows.map((part) => part.product.product_id))}
            label={st('fsa_composite_all')}
            style={style.all}
          />
          <View style={style.titles}>
            <Text style={style.title}>{st('trade_product')}</Text>
            <Text style={style.title}>{coin}</Text>
          </View>
          {rows.map((part) => {
            const { product_id: id } = part.product;
            return (
              <PartRow
                key={id}
                product={part.product}
                end={{ value: plainAmount(profitOf(part)) }}
                isSelected={!deselectedIds.includes(id)}
                onPress={() => toggle(id)}
              />
            );
          })}
          <ParamsList
            data={[
              {
                title: st('earn_claim_product'),
                value: formatAmount(
                  sumOf(selectedParts.map(({ unclaimed }) => orNaN(unclaimed?.product_profit_amount))),
                ),
              },
              {
                title: st('earn_claim_bonus'),
                value: formatAmount(
                  sumOf(selectedParts.map(({ unclaimed }) => orNaN(unclaimed?.bonus_profit_amount))),
                ),
              },
              { title: st('earn_claim_to'), value: st('earn_claim_account') },
            ]}
          />
        </View>
      ) : (
        <EmptyComponent text={st('fm_arbitrage_withdraw_error')} />
      )}
    </SheetFrame>
  );
};

/**
 * Sheet in which the user claims the profits of a portfolio: a product that divides an investment among several arbitrage products,
 * its parts. The user can deselect parts, whose profits then stay unclaimed.
 */
export default function FSACompositeProductClaimSheet({ productId, onDone }: Props) {
  // `needsOnlyProfits` fits because `Profits` reads nothing of a part except its `product` and
  // `unclaimed`. Check what the loader provides before using other fields of a part here.
  return (
    <PortfolioLoader productId={productId} needsOnlyProfits>
      {(portfolio) => <Profits {...portfolio} onDone={onDone} />}
    </PortfolioLoader>
  );
}

const styles = createStyles((t) => ({
  list: { gap: 8 },
  all: { paddingVertical: 12 },
  titles: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 12 },
  title: { ...font.label, color: t.secondary },
}));
