import { useIsLogin } from '@/account/state/accountHooks';
import type { BotFormProps } from '@/bot/create/BotKind';
import type { CreateBotParams } from '@/bot/create/createParams';
import { useBotOrder } from '@/bot/live/botOrders';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useAvailableBalance } from '@/wallet/balances/balanceHooks';

interface Funds {
  funds: BotFormProps['funds'];
  /** The account has yet to tell them. Money that a leading bot gives is no balance. */
  isBalanceUnknown: boolean;
}

/** The user's money moves while a form is open: it is read here, and is no part of what was typed. */
export const useFunds = (
  { base, quote }: Pick<ExchangeSymbol, 'base' | 'quote'>,
  leading?: CreateBotParams['copyBot'],
): Funds => {
  const leader = useBotOrder(leading?.id ?? '');
  const isSignedIn = useIsLogin();
  const { baseAvailable, quoteAvailable, isLoading } = useAvailableBalance(isSignedIn, base, quote);
  // Its strategies share the money that it was given.
  if (leading) {
    const idle = leader?.exchangeCopyBotOrder?.usable_quote_amount;
    const given = new SafeDecimal(leader?.quote === quote ? orNaN(idle) : 0).toFixed();
    return { funds: idle === undefined ? undefined : { base: '0', quote: given }, isBalanceUnknown: false };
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
