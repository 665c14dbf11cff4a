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

/**
 * Total profit of a bot, converted to the user's currency: "≈ +€12.50". Undefined if the profit is already in this currency, or
 * can't be converted. `profitCoin` is the coin in which the page shows the profit.
 */
export const useFiatProfitText = (bot: ExchangeOrder, profitCoin: string | undefined, isActive: boolean) => {
  const { currency, exchangeRate } = useAccountRate();
  const locale = useLocale();
  const { base, quote } = bot;
  const isSameCurrency = isDollar(quote) && ['USD', 'USDT'].includes(currency);
  // The profit of an ended bot can't be converted at the current price, unless it is in dollars.
  const canConvert = bot.isRunning || isDollar(quote);
  // `calcFiatProfit` expects an amount of the quote coin.
  const isInQuoteCoin = profitCoin === coinName(quote);
  const isShown = isInQuoteCoin && !isSameCurrency && canConvert;
  const ticker = useTicker({ base, quote, isActive: isActive && isShown, interval: second });
  const profit = isShown
    ? calcFiatProfit({
        profit: totalProfitOf(bot)?.profit,
        exchangeRate,
        symbolInfo: { quote },
        ticker,
      })
    : undefined;
  if (profit === undefined) return undefined;
  // `profit` is already converted, so the rate is 1.
  return `≈ ${formatValue(profit, { currency, exchangeRate: 1 }, locale, { sign: 'always' })}`;
};
