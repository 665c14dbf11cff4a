import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import { useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import {
  formatterFSAIncomesTimestamp,
  getFundingFeeRateExpect,
  nextFundingTime,
} from '@/bot/arbitrage/fundingTimes';
import { type FSAIncomeGroup, groupIncomes } from '@/bot/arbitrage/incomeGroups';
import { type FSAIncome, lastInvestmentChange, useFSAIncomes } from '@/bot/arbitrage/incomes';
import { isClosing } from '@/bot/card/botState';
import type { TabProps } from '@/bot/detail/BotDetail';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { variantOf } from '@/bot/screens/create/arbitrage/arbitrageVariants';
import { RecordList, type RecordProps, recordRow } from '@/bot/screens/detail/records/RecordList';
import { ListButton } from '@/component/choice/ListButton';
import { now } from '@/network/clock/now';
import { ExpectedIncome, IncomeLine, legsOf, Percentages } from './IncomeLine';

// A futures-spot arbitrage (FSA) is a bot that buys a coin and shorts its perpetual. Their price changes cancel each other out, and
// the bot earns the funding fees of the perpetual.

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
          <IncomeLine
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
    // The list starts with the next payment. Only its time is needed here, so its price and position are 0: `ExpectedIncome`
    // calculates the amount from the live price.
    const withoutAmount = { price: 0, position: 0, coin, isCoinMargined: false };
    const expected = next === undefined ? [] : [getFundingFeeRateExpect(withoutAmount, next)];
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
}));
