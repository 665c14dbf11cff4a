import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { useUnanswered } from '@/change/recovery/unanswered';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { FormScroll } from '@/component/page/FormScroll';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { SheetFooter } from '@/component/sheet/SheetFooter';
import {
  adjustedSplit,
  type CompositeInvestEntry,
  rangeOf,
  splitAmount,
  totalOf,
} from '@/earn/composite/splitAmount';
import { amountProblem } from '@/earn/money/amountProblem';
import { earnLockKey } from '@/earn/money/changeEarn';
import { hasNoCapacity } from '@/earn/products/amountLimits';
import { feeLines } from '@/earn/products/redemptionFees';
import { BulletPointListView } from '@/earn/views/BulletPointListView';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { AmountField } from '@/wallet/views/AmountField';
import { parseTypedAmount, unclearNumberText } from '@/wallet/withdrawal/amount';
import { openConfirm } from './openConfirm';
import type { Portfolio } from './PortfolioPage';
import { ProposalColumns, ProposalRow } from './ProposalRow';
import { useCoinFormatters } from './useCoinFormatters';

interface Props extends Portfolio {
  /** The amount as typed. */
  text: string;
  onChange: (text: string) => void;
  /** Opens the proposal in the manual form. Undefined if the user can't change it. */
  onAdjust?: (split: readonly CompositeInvestEntry[]) => void;
}

/**
 * Form for investing in a portfolio, which consists of several earn products (`parts`). The user enters one amount, and the app
 * proposes its distribution over the parts.
 */
export const FSACompositeProductInvestAIRecommend = (props: Props) => {
  const { product, parts, text, onChange, onAdjust } = props;
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { st, num, coin, formatAmount } = useCoinFormatters(product.coin);
  const lockKey = earnLockKey(product.product_id);
  const isBusy = useBusy(lockKey);
  const range = rangeOf(parts, product);
  const hasCapacity = !hasNoCapacity(range);
  // All parts have the same coin, and so the same available balance.
  const available = new SafeDecimal(orNaN(parts[0]?.userProduct.available));
  const amount = parseTypedAmount(text);
  // A request with this amount was sent before, but its response was lost. Sending the form again finds out whether it succeeded.
  const isUnansweredAmount = useUnanswered(lockKey, amount);
  // For such a retry, `problemOf` checks neither balance nor limits. But the parts must still have room for the whole amount.
  const canRepeatRequest = isUnansweredAmount && totalOf(splitAmount(parts, amount ?? 0)).equals(amount ?? 0);
  const problemOf = () => {
    // A pending or unanswered request can already have reduced the balance, so its amount isn't checked again.
    if (!text || isBusy || canRepeatRequest) return undefined;
    if (amount === undefined) return unclearNumberText(st);
    return amountProblem({ amount, limits: { ...range, available }, coin: product.coin });
  };
  const problem = problemOf();
  // With an insufficient balance, the proposal is shown in spite of other problems, as the user can deposit more.
  const canDepositMore = amount !== undefined && available.lessThan(amount) && range.max.greaterThan(amount);
  const isProposed = amount !== undefined && (problem === undefined || canDepositMore);
  const split = isProposed ? splitAmount(parts, amount) : [];
  /** `amount`, if it can be invested. */
  const validAmount = problem === undefined && split.length > 0 ? amount : undefined;
  // `distributedTotal` identifies a retry after a lost response: the user types the same amount again, but its split can differ.
  const openConfirmation = (entries: readonly CompositeInvestEntry[]) =>
    openConfirm({ product, split: entries, distributedTotal: amount });
  const proceed = () => {
    // If the last part would get less than its minimum, the user can invest without it. Undefined if all amounts suffice.
    const adjusted = adjustedSplit(split);
    if (!adjusted) return openConfirmation(split);
    openLazySheet(() => import('./FSACompositeProductAIAdjustHintSheet'), {
      split,
      adjusted,
      onConfirmed: () => openConfirmation(adjusted),
    });
  };
  return (
    <>
      <FormScroll contentContainerStyle={style.page}>
        <AmountField
          label={st('earn_amount')}
          value={text}
          onChange={onChange}
          coin={coin}
          maxAmount={SafeDecimal.min(range.max, available).toFixed()}
          problem={problem}
          hint={
            hasCapacity ? st('earn_available', { amount: formatAmount(available) }) : st('earn_limit_reached')
          }
        />
        {split.length > 0 ? (
          <View style={style.proposal}>
            <ProposalColumns coin={coin} />
            {split.map((entry) => (
              <ProposalRow key={entry.product.product_id} entry={entry} />
            ))}
            {onAdjust && (
              <TouchableOpacity role="button" onPress={() => onAdjust(split)} style={style.hint}>
                <Text style={style.hintText}>{st('fsa_composite_product_ai_recommeding_not_good_hint')}</Text>
                <ChevronDown size={16} color={secondary} />
              </TouchableOpacity>
            )}
          </View>
        ) : (
          hasCapacity && (
            <EmptyComponent text={st('fsa_composite_product_ai_recommed_enter_hint')} style={style.empty} />
          )
        )}
        <BulletPointListView list={feeLines(product, { st, num })} />
      </FormScroll>
      <SheetFooter
        actions={[
          {
            text:
              validAmount === undefined
                ? st('fixed_deposit_invest')
                : st('earn_invest_amount', { amount: formatAmount(validAmount) }),
            loading: isBusy,
            disabled: validAmount === undefined,
            onPress: proceed,
          },
        ]}
      />
    </>
  );
};

const styles = createStyles((t) => ({
  page: { gap: 20, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  proposal: { gap: 8 },
  empty: { paddingVertical: 24 },
  hint: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 4 },
  hintText: { flexShrink: 1, ...font.label, color: t.secondary },
}));
