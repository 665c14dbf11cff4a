import { useIsLogin } from '@/account/state/accountHooks';
import type { BotFormProps } from '@/bot/create/BotKind';
import { useBotOrder } from '@/bot/live/botOrders';
import { useBotBalance } from '@/bot/orderSize/useBotBalance';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

interface Funds {
  funds: BotFormProps['funds'];
  /** The user's account balance is still loading. Always false with a lead bot, as its money isn't an account balance. */
  isBalanceUnknown: boolean;
}

/** Available balance for a form. Kept outside of the form's draft, as it changes while the form is open. */
export const useFunds = (
  { base, quote }: Pick<ExchangeSymbol, 'base' | 'quote'>,
  leadBotId?: string,
): Funds => {
  const leadBotOrder = useBotOrder(leadBotId ?? '');
  const isSignedIn = useIsLogin();
  const { baseAvailable, quoteAvailable, isLoading } = useBotBalance(isSignedIn, base, quote);
  // A lead bot provides the money for the strategies that its user starts in it.
  if (leadBotId) {
    const usableBalance = leadBotOrder?.exchangeCopyBotOrder?.usable_quote_amount;
    if (usableBalance === undefined) return { funds: undefined, isBalanceUnknown: false };
    // The lead bot only has money in its own quote coin.
    const quoteBalance = leadBotOrder?.quote === quote ? orNaN(usableBalance) : 0;
    return {
      funds: { base: '0', quote: new SafeDecimal(quoteBalance).toFixed() },
      isBalanceUnknown: false,
    };
  }
  // Guests have no balance that could be unknown.
  if (!isSignedIn || isLoading) return { funds: undefined, isBalanceUnknown: isSignedIn };
  return {
    funds: {
      base: new SafeDecimal(baseAvailable).toFixed(),
      quote: new SafeDecimal(quoteAvailable).toFixed(),
    },
    isBalanceUnknown: false,
  };
};
