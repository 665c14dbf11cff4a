import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { Text, View } from 'react-native';
import type { Translate } from '@/base/texts/translate';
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

interface Investment extends Pick<Portfolio, 'parts'> {
  /** The amount as typed. */
  text: string;
  /** Undefined if `text` isn't a clear number. */
  amount: string | undefined;
  coin: string;
  /** Minimum and maximum of all parts together. */
  range: ReturnType<typeof rangeOf>;
  available: SafeDecimal;
  /** An investment is being sent. */
  isBusy: boolean;
  /** A request with this amount was sent before, but its response was lost. */
  isUnanswered: boolean;
}

/** Returns the distribution over the parts that the form shows (`split`), and the problem if the amount can't be invested. */
const proposalFor = (
  { text, amount, coin, parts, range, available, isBusy, isUnanswered }: Investment,
  st: Translate,
): { split: readonly CompositeInvestEntry[]; problem?: string } => {
  const split = amount === undefined ? [] : splitAmount(parts, amount);
  // The user can send an unanswered request again, to find out whether it has succeeded. The parts must have room for all of it.
  const canRepeatRequest = isUnanswered && totalOf(split).equals(amount ?? 0);
  // Such a request, or one that is being sent, can already have reduced the balance. So the amount isn't checked again.
  if (!text || isBusy || canRepeatRequest) return { split };
  if (amount === undefined) return { split, problem: unclearNumberText(st) };
  const problem = amountProblem({ amount, limits: { ...range, available }, coin });
  if (problem === undefined) return { split };
  // With an insufficient balance, the split is shown nevertheless, as the user can deposit more.
  const canDepositMore = available.lessThan(amount) && range.max.greaterThan(amount);
  return { split: canDepositMore ? split : [], problem };
};

interface Props extends Portfolio {
  /** The amount as typed. */
  text: string;
  onChange: (text: string) => void;
  /** Opens the proposal in the manual form. Undefined if the user can't change it. */
  onEditManually?: (split: readonly CompositeInvestEntry[]) => void;
}

/**
 * Form for investing in a portfolio, which consists of several earn products (`parts`). The user enters one amount, and the app
 * proposes its distribution over the parts.
 */
export const FSACompositeProductInvestAIRecommend = (props: Props) => {
  const { product, parts, text, onChange, onEditManually } = props;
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
  const isUnanswered = useUnanswered(lockKey, amount);
  const { split, problem } = proposalFor(
    { text, amount, coin: product.coin, parts, range, available, isBusy, isUnanswered },
    st,
  );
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
            {onEditManually && (
              <TouchableOpacity role="button" onPress={() => onEditManually(split)} style={style.hint}>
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
