import { useIsLogin } from '@/account/state/accountHooks';
import type { BotFormProps } from '@/bot/create/BotKind';
import type { CreateBotParams } from '@/bot/create/createParams';
import { useBotOrder } from '@/bot/live/botOrders';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useAvailableBalance } from '@/wallet/balances/balanceHooks';

interface Funds {
  funds: BotFormProps['funds'];
  /** The balance is still loading. False for money of a lead bot, which isn't a balance. */
  isBalanceUnknown: boolean;
}

/** Available balance for a form. Kept outside of the form's draft, as it changes while the form is open. */
export const useFunds = (
  { base, quote }: Pick<ExchangeSymbol, 'base' | 'quote'>,
  leadBot?: CreateBotParams['copyBot'],
): Funds => {
  const leader = useBotOrder(leadBot?.id ?? '');
  const isSignedIn = useIsLogin();
  const { baseAvailable, quoteAvailable, isLoading } = useAvailableBalance(isSignedIn, base, quote);
  // Strategies of a lead bot share its money.
  if (leadBot) {
    const usableBalance = leader?.exchangeCopyBotOrder?.usable_quote_amount;
    const quoteBalance = new SafeDecimal(leader?.quote === quote ? orNaN(usableBalance) : 0).toFixed();
    return {
      funds: usableBalance === undefined ? undefined : { base: '0', quote: quoteBalance },
      isBalanceUnknown: false,
    };
  }
  if (!isSignedIn || isLoading) return { funds: undefined, isBalanceUnknown: isSignedIn };
  return {
    funds: {
      base: new SafeDecimal(baseAvailable).toFixed(),
      quote: new SafeDecimal(quoteAvailable).toFixed(),
    },
    isBalanceUnknown: false,
  };
};
