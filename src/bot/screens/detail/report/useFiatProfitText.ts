import { formatValue } from '@/base/currency/shownValue';
import { useLocale } from '@/base/texts/translate';
import { calcFiatProfit } from '@/bot/detail/fiatProfit';
import { totalProfitOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { coinName } from '@/market/pair/coinName';
import { useTicker } from '@/market/ticker/useTicker';
import { second } from '@/network/clock/spans';
import { isDollar } from '@/network/edition/dollarCoins';
import { useAccountRate } from '@/wallet/worth/accountCurrency';

/** Total profit in the user's currency, unless that is the currency of the profit itself. */
export const useFiatProfitText = (bot: ExchangeOrder, coin: string | undefined, isActive: boolean) => {
  const { currency, exchangeRate } = useAccountRate();
  const locale = useLocale();
  const { base, quote } = bot;
  const isSameCurrency = isDollar(quote) && ['USD', 'USDT'].includes(currency);
  // The profit of an ended bot can't be converted at the current price, unless it is in dollars.
  const canConvert = bot.isRunning || isDollar(quote);
  const isShown = coin === coinName(quote) && !isSameCurrency && canConvert;
  const ticker = useTicker({ base, quote, isActive: isActive && isShown, interval: second });
  const profit = isShown
    ? calcFiatProfit({
        profit: totalProfitOf(bot)?.profit,
        exchangeRate,
        symbolInfo: { quote },
        ticker,
      })
    : undefined;
  return profit === undefined
    ? undefined
    : `≈ ${formatValue(profit, { currency, exchangeRate: 1 }, locale, { sign: 'always' })}`;
};
