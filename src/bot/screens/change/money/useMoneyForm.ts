import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { TransferType } from '@/base/trade/orderTypes';
import type { LeaderTransfer } from '@/bot/card/BotPresentation';
import type { TransferableFunds } from '@/bot/change/money/TransferableFunds';
import { readableAmount } from '@/bot/detail/records/readableAmounts';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useLeaderTransfer } from './useLeaderTransfer';
import { useTransferEffects } from './useTransferEffects';
import { useTransferForm } from './useTransferForm';
import { useTransferLimits } from './useTransferLimits';

const { investment, profit } = TransferType;

export interface MoneyFormProps extends BotFormProps {
  /** Direction with which the sheet opens. */
  direction: 'in' | 'out';
  /** The funds that are moved, and what the bot allows. */
  funds: TransferableFunds;
  /** Transfer by the leader that the user can follow. */
  leader?: LeaderTransfer;
}

/** State of the sheet that adds money to a running bot or takes it out, with the limits and effects of the entered transfer. */
export const useMoneyForm = ({
  order,
  direction: initialDirection,
  onDone,
  funds,
  leader,
}: MoneyFormProps) => {
  const st = useStr();
  const num = useNum();
  const form = useTransferForm(order, { initialDirection });
  const { direction, isAdding, amount, isTyped, available } = form;
  const { invested } = funds;
  // Copies call the investment "invest", all other bots "investment".
  const type = funds.type === 'invest' ? investment : funds.type;
  const { quote: coin } = order;
  const decimals = coin === 'USDT' ? 2 : 8;
  const amountText = (value?: Numeric) => num(value, { precision: decimals, coin });
  // Once the user has changed the direction, the form no longer repeats the leader's transfer.
  const leaderTransfer = useLeaderTransfer(
    order,
    direction,
    direction === initialDirection ? leader : undefined,
  );
  const limits = useTransferLimits(order, funds, { type, isAdding, available });
  const enteredAmount = new SafeDecimal(amount);
  const effects = useTransferEffects(order, { type, isAdding, amount: enteredAmount, invested });
  const { investmentAfter } = effects;
  return {
    st,
    num,
    order,
    funds,
    onDone,
    ...form,
    type,
    coin,
    decimals,
    amountText,
    leaderTransfer,
    limits,
    effects,
    enteredAmount,
    enteredText: type === profit ? readableAmount(num, amount, coin) : num(amount, { coin }),
    /** The investment before and after the transfer. Empty if it is unknown. */
    investmentRows: investmentAfter
      ? [
          { title: st('bot_money_now'), value: amountText(invested) },
          {
            title: st('bot_money_after'),
            value: isTyped && !investmentAfter.isNegative() ? amountText(investmentAfter) : undefined,
          },
        ]
      : [],
  };
};
