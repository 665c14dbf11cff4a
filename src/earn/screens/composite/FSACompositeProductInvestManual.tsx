/*
 * Lets the user choose parts of a portfolio and type an amount for each. The parent owns the only
 * state, a map from part id to typed text: a key means that the part is selected, even if its text
 * is empty. On each render the texts are parsed into `split`, from which the total, the balance
 * check and the confirmation are derived. Every edit, removal or new selection passes a complete
 * new map to `onChange`. The checks are suspended while the same request is being sent or remains
 * unanswered.
 */
import Plus from 'lucide-react-native/icons/plus';
import X from 'lucide-react-native/icons/x';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { useBusyOrUnanswered } from '@/change/recovery/unanswered';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FormScroll } from '@/component/page/FormScroll';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { SheetFooter } from '@/component/sheet/SheetFooter';
import { ErrorText } from '@/component/text/ErrorText';
import { type PortfolioPart, limitsOf } from '@/earn/composite/parts';
import { type CompositeInvestEntry, sortByAmount, totalOf } from '@/earn/composite/splitAmount';
import { amountProblem } from '@/earn/money/amountProblem';
import { earnLockKey } from '@/earn/money/changeEarn';
import { ordersOf } from '@/earn/money/orders';
import { feeLines } from '@/earn/products/redemptionFees';
import { BulletPointListView } from '@/earn/views/BulletPointListView';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { AmountField } from '@/wallet/views/AmountField';
import { parseTypedAmount, unclearNumberText } from '@/wallet/withdrawal/amount';
import { openConfirm } from './openConfirm';
import type { Portfolio } from './PortfolioPage';
import { useCoinFormatters } from './useCoinFormatters';

interface PartFieldProps {
  part: PortfolioPart;
  text: string;
  /**
   * Message for the field. Undefined if there is nothing to report, which includes an empty field.
   */
  problem?: string;
  onChange: (text: string) => void;
  onRemove: () => void;
}

const PartField = ({ part, text, problem, onChange, onRemove }: PartFieldProps) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { st, coin, rates, formatAmount } = useCoinFormatters(part.product.coin);
  // `max` can be infinite, and the hint then names only the minimum. `available` can be missing,
  // and the field then gets no maximum. Otherwise the lower of the two counts: with a `max` of 500
  // and 120 available, the field's maximum is 120.
  const { min, max, available } = limitsOf(part).invest;
  const { product_name: name } = part.product;
  return (
    <View style={style.line}>
      <View style={style.head}>
        <Text style={style.name}>{name}</Text>
        <Text style={style.rate}>{rates(part).value}</Text>
        <TouchableOpacity aria-label={st('fsa_composite_remove', { name })} hitSlop={14} onPress={onRemove}>
          <X size={16} color={secondary} />
        </TouchableOpacity>
      </View>
      <AmountField
        label={st('earn_amount')}
        value={text}
        onChange={onChange}
        coin={coin}
        maxAmount={available && SafeDecimal.min(max, available).toFixed()}
        problem={problem}
        hint={
          max.isFinite()
            ? st('fsa_composite_range', { min: formatAmount(min), max: formatAmount(max) })
            : st('earn_amount_from', { min: formatAmount(min) })
        }
      />
    </View>
  );
};

interface Props extends Portfolio {
  /** Contents of the fields, by the ids of the selected parts. */
  texts: ReadonlyMap<string, string>;
  /**
   * Receives the whole map, not just the changed entry. The given map must not be mutated, as the
   * parent's state would then change without a new reference.
   */
  onChange: (texts: ReadonlyMap<string, string>) => void;
}

/** Form with an amount for each selected part. `product` is the portfolio; each part has a `product` of its own. */
export const FSACompositeProductInvestManual = ({ product, parts, texts, onChange }: Props) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { st, num, formatAmount } = useCoinFormatters(product.coin);
  const lockKey = earnLockKey(product.product_id);
  // Only controls the loading state of the button. `mayBeSent` below also covers a request whose
  // response was lost, where the button has to stay usable.
  const isBusy = useBusy(lockKey);
  // Follows the order of `parts`, not the order in which the fields were added. Fields without a
  // positive amount are missing here, although their parts remain selected.
  const split = entriesOf(parts, texts);
  // The user may have sent these amounts already, without getting a response. The investment can then have reduced the balance and
  // the quotas, so the amounts aren't checked: the user must be able to send the same request again. It is recognized by its
  // content, so the amounts are sorted here as in the request.
  const mayBeSent = useBusyOrUnanswered(lockKey, ordersOf(sortByAmount(split)));
  const problemOf = (part: PortfolioPart) => {
    const text = texts.get(part.product.product_id);
    // An empty field isn't a problem, so it doesn't block the others: with 100 in one field and
    // nothing in a second, only the first part is invested in.
    if (!text || mayBeSent) return undefined;
    const amount = parseTypedAmount(text);
    // Has to come before the limits are checked, as unclear text has no amount to compare.
    if (amount === undefined) return unclearNumberText(st);
    return amountProblem({ amount, limits: limitsOf(part).invest, coin: product.coin });
  };
  // Tests for the key and not for the text, so that a field stays visible while the user clears
  // it.
  const selectedParts = parts.filter(({ product: { product_id } }) => texts.has(product_id));
  // The sum needs a check of its own, as each field is only compared with the limits of its part.
  // With 100 available, two fields of 60 each fit the balance alone, but their total of 120
  // doesn't.
  const total = totalOf(split);
  // All parts are paid from the same balance.
  const exceedsBalance = !mayBeSent && total.greaterThan(orNaN(parts[0]?.userProduct.available));
  // Without the check for an empty `split`, a form with no parts or only empty fields would pass,
  // as `every` finds no problem in it.
  const isValid =
    split.length > 0 && !exceedsBalance && selectedParts.every((part) => problemOf(part) === undefined);
  const openPartSelection = () =>
    openLazySheet(() => import('./FSACompositeProductSelectPage'), {
      parts,
      selectedIds: [...texts.keys()],
      // Rebuilds the map from the returned ids: parts that stay selected keep their text, new ones
      // start empty, and the others are dropped with their text. If A has 50 and B has 20,
      // selecting A and C gives A with 50 and C empty.
      onSelected: (ids: readonly string[]) => onChange(new Map(ids.map((id) => [id, texts.get(id) ?? '']))),
    });
  return (
    <>
      <FormScroll contentContainerStyle={style.page}>
        {selectedParts.map((part) => {
          const { product_id: id } = part.product;
          return (
            <PartField
              key={id}
              part={part}
              text={texts.get(id) ?? ''}
              problem={problemOf(part)}
              onChange={(text) => onChange(new Map(texts).set(id, text))}
              onRemove={() => onChange(new Map([...texts].filter(([fieldId]) => fieldId !== id)))}
            />
          );
        })}
        <TouchableOpacity role="button" onPress={openPartSelection} style={style.add}>
          <Plus size={16} color={accent} />
          <Text style={style.name}>{st('fsa_composite_pick')}</Text>
        </TouchableOpacity>
        {exceedsBalance && <ErrorText style={style.problem}>{st('available_balance_not_enough')}</ErrorText>}
        <BulletPointListView list={feeLines(product, { st, num })} />
      </FormScroll>
      <SheetFooter
        actions={[
          {
            text: isValid
              ? st('earn_invest_amount', { amount: formatAmount(total) })
              : st('fixed_deposit_invest'),
            loading: isBusy,
            disabled: !isValid,
            // No `distributedTotal` is passed, unlike in the form where the app proposes the
            // split: here the user chose the amounts, so they identify a repeated request
            // themselves.
            onPress: () => openConfirm({ product, split }),
          },
        ]}
      />
    </>
  );
};

/** Products and amounts of all fields that contain a valid amount. */
const entriesOf = (
  parts: readonly PortfolioPart[],
  texts: ReadonlyMap<string, string>,
): CompositeInvestEntry[] =>
  parts.flatMap(({ product }) => {
    const amount = parseTypedAmount(texts.get(product.product_id) ?? '');
    // `Number` serves only for the comparison with zero. The entry keeps the parsed string, so no
    // digits are lost to floating point. An empty array makes `flatMap` skip the part: amounts of
    // 12.5 and 0 result in one entry.
    return amount !== undefined && Number(amount) > 0 ? [{ product, amount }] : [];
  });

const styles = createStyles((t) => ({
  page: { gap: 20, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  line: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexGrow: 1, flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  rate: { ...font.body, color: t.increase, fontVariant: ['tabular-nums'] },
  add: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  problem: { ...font.label, color: t.error },
}));
