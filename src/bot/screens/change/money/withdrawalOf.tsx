import { TransferType } from '@/base/trade/orderTypes';
import { readableAmount, readableFee } from '@/bot/detail/records/readableAmounts';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { receivedAmountText } from './receivedAmountText';
import { transferTexts } from './transferTexts';
import type { useMoneyForm } from './useMoneyForm';
import { WithdrawalSlider } from './WithdrawalSlider';

const { investment, profit } = TransferType;

const isArbitrage = ({ exchangeFSAOrder, exchangeCMFSAOrder }: ExchangeOrder) =>
  exchangeFSAOrder !== undefined || exchangeCMFSAOrder !== undefined;

/** What the sheet shows while the user withdraws money. */
export const withdrawalOf = (form: ReturnType<typeof useMoneyForm>) => {
  const { st, num, order, funds, type, coin, limits, isTyped, enteredAmount, enteredText } = form;
  const { invested, withdrawalNote = 'bot_money_taken' } = funds;
  const { max } = limits;
  const { title, note } = transferTexts[type];
  // Without a known maximum, the user can try any amount.
  const hasMax = funds.requestMax !== undefined;
  const hasNothingToWithdraw = max !== undefined && !new SafeDecimal(max).greaterThan(0);
  // Reduces both positions of an arbitrage bot by the same percentage.
  const isReduction = type === investment && isArbitrage(order);
  // The leader's share of withdrawn profit. Undefined if there is none, `NaN` if it is unknown.
  const { leaderAmount } = form.effects;
  const receivedText = leaderAmount
    ? receivedAmountText(order, readableAmount(num, enteredAmount.minus(leaderAmount), coin))
    : enteredText;
  return {
    title: st(title.out),
    header: undefined,
    input: hasMax && (
      <WithdrawalSlider
        decimals={form.decimals}
        max={max}
        value={form.amount}
        total={isReduction ? invested : undefined}
        onChange={form.setAmount}
      />
    ),
    rows: [
      hasMax && {
        title: st('margin_setting_reduced_margin_available'),
        value: max && form.amountText(max),
        isLoading: limits.isLoadingMaxWithdrawal,
      },
      isReduction && {
        title: st('bot_reduce_part'),
        value: isTyped
          ? num(enteredAmount.div(invested ?? Number.NaN), { style: 'percent', precision: 2 })
          : undefined,
      },
      ...form.investmentRows,
      leaderAmount && {
        title: st('copy_leaders_share'),
        value: isTyped ? readableFee(num, leaderAmount, coin) : undefined,
      },
    ],
    notes: [
      hasNothingToWithdraw && {
        // The maximum profit is rounded down to whole dollars, so 0 doesn't mean that there is none.
        text: type === profit ? st('arbitrage_small_profit', { coin }) : st('mtg_reduce_position_ban'),
      },
      note.out !== undefined && { text: st(note.out) },
    ],
    action: form.actionWith(enteredText),
    doneText: st(withdrawalNote, { amount: receivedText }),
    confirm: undefined,
  };
};
