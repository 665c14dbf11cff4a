import type { ComponentProps } from 'react';
import { isPaidByAccount } from '@/bot/isPaidByAccount';
import { IsBalanceLoadingContext, IsPaidByAccountContext } from '@/bot/screens/create/components/InvestField';
import { useFunds } from '@/bot/screens/create/useFunds';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { totalInvestmentOf } from './hedgeRequest';
import { LegSheet } from './LegSheet';

interface Props extends Omit<ComponentProps<typeof LegSheet>, 'available'> {
  /** Lead bot that the hedge belongs to, and whose balance pays for it. Without one, the user's account pays. */
  leadBotId?: string;
}

/** Sheet to edit one grid of a hedge, with the available balance, which updates while the sheet is open. */
export const LegSheetWithBalance = ({ leadBotId, ...props }: Props) => {
  const { side, hedge, symbol, isAppended = false } = props;
  const { funds, isBalanceUnknown } = useFunds(symbol, leadBotId);
  // The balance also pays for the other grid and the extra margin. If this grid is added to a running bot, they are already paid.
  const reserved = isAppended ? 0 : totalInvestmentOf(hedge, { without: side });
  const remaining = funds && SafeDecimal.max(0, new SafeDecimal(funds.quote).minus(reserved));
  return (
    <IsBalanceLoadingContext value={isBalanceUnknown}>
      <IsPaidByAccountContext value={isPaidByAccount(symbol.quote, leadBotId)}>
        <LegSheet {...props} available={remaining?.toFixed()} />
      </IsPaidByAccountContext>
    </IsBalanceLoadingContext>
  );
};
