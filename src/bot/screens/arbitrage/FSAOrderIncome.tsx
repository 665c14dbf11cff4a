import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import { createContext, use, useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { countdownUnits } from '@/base/texts/spanText';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import {
  formatterFSAIncomesTimestamp,
  getFundingFeeRateExpect,
  nextFundingTime,
} from '@/bot/arbitrage/fundingTimes';
import { type FSAIncomeGroup, groupIncomes } from '@/bot/arbitrage/incomeGroups';
import { type FSAIncome, lastInvestmentChange, useFSAIncomes } from '@/bot/arbitrage/incomes';
import {
  calculateFSAIncomeProfitDisplay,
  isNeutral,
  transFSAIncomeDesc,
  transFSAIncomeDetailDesc,
} from '@/bot/arbitrage/incomeTexts';
import { isClosing } from '@/bot/card/botState';
import type { TabProps } from '@/bot/detail/BotDetail';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { variantOf } from '@/bot/screens/create/arbitrage/arbitrageVariants';
import { RecordList, type RecordProps, recordRow } from '@/bot/screens/detail/records/RecordList';
import { ListButton } from '@/component/choice/ListButton';
import { useServerTime } from '@/component/hooks/timing';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useTicker } from '@/market/ticker/useTicker';
import { displayedFundingRate } from '@/market/views/orderBook/useFundingRate';
import { now } from '@/network/clock/now';
import { second } from '@/network/clock/spans';
import { useDateFormatter } from '@/network/date/DateFormatter';

// A futures-spot arbitrage (FSA) is a bot that buys a coin and shorts its perpetual. Their price changes cancel each other out, and
// the bot earns the funding fees of the perpetual.

/**
 * `isAnnualized`: funding is shown as a rate per year instead of per payment. `investedSince`: time of the last change of the
 * investment, in seconds. For earlier incomes, the investment is unknown, as the bot's record only contains the current one.
 */
const Percentages = createContext({ isAnnualized: false, investedSince: 0 });

/** Data of both legs: the bought coins, and the perpetual, which the server calls `swap`. Undefined for reverse arbitrages. */
const legsOf = (bot: ExchangeOrder) => bot.exchangeFSAOrder ?? bot.exchangeCMFSAOrder;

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

const IncomeRowItem = ({ bot, income, time, isAmountOnly = false }: LineProps) => {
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
    // Coin of the investment. Undefined stands for the quote coin.
    countsIn: reverse ? base : undefined,
    price: usePrice(bot),
    base,
    quote,
    isAnnualized,
  };
  // `subProfit` is the original amount, if `profit` was converted.
  const { profit, subProfit, annualized } = calculateFSAIncomeProfitDisplay(income, terms);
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
        {subProfit !== '' && <Text style={style.quiet}>{subProfit}</Text>}
        {annualized !== undefined && <Text style={style.quiet}>{annualized}</Text>}
      </View>
    </View>
  );
};

/** Expected next funding fee of a running arbitrage, with a countdown. */
const ExpectedIncome = ({ bot }: { bot: ExchangeOrder }) => {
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
  return <IncomeRowItem bot={bot} income={income} time={timeLeft} />;
};

/** Incomes that are shown together, such as those of one reduction. Has a headline if the position was reduced or closed. */
const Row = recordRow(({ bot, record }: RecordProps<FSAIncomeGroup>) => {
  const st = useStr();
  const style = useStyle(styles);
  const { settlement, incomes } = record;
  const headline =
    settlement === 'close_position'
      ? 'future_spot_income_close_position_spread'
      : 'future_spot_income_reduce_position_spread';
  return (
    <View style={style.card}>
      {settlement !== undefined && <Text style={style.headline}>{st(headline)}</Text>}
      {incomes.map((income, index) =>
        income.income_type === 'funding_fee_expect' ? (
          <ExpectedIncome key={income.incomeId} bot={bot} />
        ) : (
          <IncomeRowItem
            key={income.incomeId}
            bot={bot}
            income={income}
            // A trading fee in two coins has two incomes.
            isAmountOnly={income.income_type === incomes[index - 1]?.income_type}
          />
        ),
      )}
    </View>
  );
});

const idOfGroup = ({ incomes }: FSAIncomeGroup) => incomes[0]?.incomeId ?? '';

/** Sorted and grouped incomes. Independent of live prices, so that the list does not change with them. */
const useFSAIncomeDataSource = (bot: ExchangeOrder, incomes?: readonly FSAIncome[]) => {
  const hasNextFunding = bot.isRunning && !isClosing(bot) && legsOf(bot) !== undefined;
  const next = hasNextFunding ? nextFundingTime(now() / 1000) : undefined;
  const coin = variantOf({ type: bot.orderType }).earnsCoin ? bot.base : bot.quote;
  return useMemo(() => {
    if (!incomes) return undefined;
    // The list only needs the time of the next payment. `ExpectedIncome` calculates its amount from the live price.
    const placeholder = { price: 0, position: 0, coin, isCoinMargined: false };
    const expected = next === undefined ? [] : [getFundingFeeRateExpect(placeholder, next)];
    // `formatterFSAIncomesTimestamp` sorts, and fills gaps between the funding payments.
    return groupIncomes(formatterFSAIncomesTimestamp([...expected, ...incomes]));
  }, [incomes, next, coin]);
};

/** Funding fees and other incomes of an arbitrage, latest first. */
export const FSAOrderIncome = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const [isAnnualized, setAnnualized] = useState(false);
  const pages = useFSAIncomes(bot, isVisible);
  const listData = useFSAIncomeDataSource(bot, pages.listData);
  const investedSince = lastInvestmentChange(pages.listData ?? []);
  const percentages = useMemo(() => ({ isAnnualized, investedSince }), [isAnnualized, investedSince]);
  return (
    <Percentages value={percentages}>
      <RecordList
        bot={bot}
        pages={{ ...pages, listData, keyOf: idOfGroup }}
        Row={Row}
        header={
          <View style={style.head}>
            <ListButton
              defaultIndex={0}
              items={[{ title: st('bot_income_once') }, { title: st('bot_income_yearly') }]}
              onItemSelect={(index) => setAnnualized(index === 1)}
              icon={ArrowLeftRight}
            />
          </View>
        }
      />
    </Percentages>
  );
};

const styles = createStyles((t) => ({
  head: { alignItems: 'flex-end', paddingHorizontal: 16, paddingTop: 12 },
  card: { gap: 8, paddingVertical: 12, marginHorizontal: 16, borderBottomWidth: 1, borderColor: t.divider },
  headline: { ...font.body, fontWeight: '600', color: t.accent },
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
