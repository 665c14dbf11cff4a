import { createContext, use } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { countdownUnits } from '@/base/texts/spanText';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { getFundingFeeRateExpect } from '@/bot/arbitrage/fundingTimes';
import { isNeutral, transFSAIncomeDesc, transFSAIncomeDetailDesc } from '@/bot/arbitrage/incomeKinds';
import type { FSAIncome } from '@/bot/arbitrage/incomes';
import { calculateFSAIncomeProfitDisplay } from '@/bot/arbitrage/incomeTexts';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { variantOf } from '@/bot/screens/create/arbitrage/arbitrageVariants';
import { useServerTime } from '@/component/hooks/timing';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useTicker } from '@/market/ticker/useTicker';
import { displayedFundingRate } from '@/market/views/orderBook/useFundingRate';
import { second } from '@/network/clock/spans';
import { useDateFormatter } from '@/network/date/DateFormatter';

// A futures-spot arbitrage (FSA) is a bot that buys a coin and shorts its perpetual. Their price changes cancel each other out, and
// the bot earns the funding fees of the perpetual.

/**
 * Each income is also shown as a percentage of the investment. This is set by the list, for all of its rows.
 *
 * - `isAnnualized`: funding is shown as a rate per year instead of per payment.
 * - `investedSince`: time of the last change of the investment, in seconds. Earlier incomes have no percentage: their investment is
 *   unknown, as the bot's record only contains the current one.
 */
export const Percentages = createContext({ isAnnualized: false, investedSince: 0 });

/** Data of both legs: the bought coins, and the perpetual, which the server calls `swap`. Undefined for reverse arbitrages. */
export const legsOf = (bot: ExchangeOrder) => bot.exchangeFSAOrder ?? bot.exchangeCMFSAOrder;

/** Price of the perpetual, or of the spot pair for reverse arbitrages. For closed bots, the closing price. 0 while loading. */
const usePrice = (bot: ExchangeOrder): number => {
  const legs = legsOf(bot);
  const ticker = useTicker({
    base: legs?.swapBase ?? bot.base,
    quote: legs?.swapQuote ?? bot.quote,
    isActive: bot.isRunning,
    interval: 3000,
  });
  return legs?.closedPrice || (ticker?.latest ?? 0);
};

interface LineProps {
  bot: ExchangeOrder;
  income: FSAIncome;
  /** Replaces the formatted timestamp. */
  time?: string;
  /** Hides title, time and explanation, which are the same as in the row above. */
  isAmountOnly?: boolean;
}

/** One income of an arbitrage: its name and time, its amount, and the percentage of the investment. */
export const IncomeLine = ({ bot, income, time, isAmountOnly = false }: LineProps) => {
  // Updates the formatted texts after a change of language.
  useLocale();
  const style = useStyle(styles);
  const { year_minute } = useDateFormatter();
  const { base, quote } = bot;
  const reverse = bot.exchangeReverseFSAOrder;
  const { isAnnualized, investedSince } = use(Percentages);
  const currentInvestment = (legsOf(bot) ?? reverse)?.investment ?? Number.NaN;
  const terms = {
    investment: income.timestamp < investedSince ? undefined : currentInvestment,
    // Reverse arbitrages invest the coin. Undefined stands for the quote coin.
    investmentCoin: reverse ? base : undefined,
    price: usePrice(bot),
    quote,
    isAnnualized,
  };
  const {
    profit,
    // The amount in its original coin, if `profit` was converted.
    subProfit: originalAmount,
    // Only per year if `isAnnualized` is set.
    annualized: percentage,
  } = calculateFSAIncomeProfitDisplay(income, terms);
  const amount = Number(income.amount);
  const detail = transFSAIncomeDetailDesc(income.income_type);
  const hasTone = !isNeutral(income) && amount !== 0;
  const tone = hasTone && (amount > 0 ? style.rise : style.fall);
  return (
    <View style={style.line}>
      <View style={style.labels}>
        {!isAmountOnly && (
          <>
            <Text style={style.title}>{transFSAIncomeDesc(income.income_type)}</Text>
            <Text style={style.quiet}>{time ?? year_minute(income.timestamp * 1000)}</Text>
            {detail !== '' && <Text style={style.quiet}>{detail}</Text>}
          </>
        )}
      </View>
      <View style={style.figures}>
        <Text style={[style.profit, tone]}>{profit}</Text>
        {originalAmount !== '' && <Text style={style.quiet}>{originalAmount}</Text>}
        {percentage !== undefined && <Text style={style.quiet}>{percentage}</Text>}
      </View>
    </View>
  );
};

/** Expected next funding fee of a running arbitrage, with a countdown. The list doesn't show it for reverse arbitrages. */
export const ExpectedIncome = ({ bot }: { bot: ExchangeOrder }) => {
  const st = useStr();
  const time = useServerTime(usePageActive() ? second : undefined);
  const variant = variantOf({ type: bot.orderType });
  const perpetual = useSymbolInfo(variant.perpetualOf(bot));
  const index = useFuturesIndex(perpetual ?? { base: '', quote: '' });
  const { swapPosition = Number.NaN, swapOpenPrice } = legsOf(bot) ?? {};
  const income = getFundingFeeRateExpect(
    {
      price: usePrice(bot),
      position: Math.abs(swapPosition),
      coin: variant.earnsCoin ? bot.base : bot.quote,
      rate: perpetual && index && displayedFundingRate(perpetual, index),
      isCoinMargined: variant.earnsCoin,
      openPrice: swapOpenPrice,
    },
    time / 1000,
  );
  // `income` assumes that funding is paid every 8 hours. The index has the actual time, as some pairs have other intervals.
  const fundingTime =
    index && index.next_funding_time > time ? index.next_funding_time : income.timestamp * 1000;
  const { hours, minutes, seconds } = countdownUnits(fundingTime - time);
  const timeLeft = st('time_left', { time: `${hours} ${minutes} ${seconds}` });
  return <IncomeLine bot={bot} income={income} time={timeLeft} />;
};

const styles = createStyles((t) => ({
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  labels: { flex: 1, gap: 2 },
  title: { ...font.body, color: t.accent },
  figures: { maxWidth: '60%', alignItems: 'flex-end', gap: 2 },
  profit: {
    ...font.body,
    fontWeight: '600',
    textAlign: 'right',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  quiet: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
