/*
 * Lists the interest payments that a bot has made for its loan, below a header with their sum. The
 * server's sign is dropped first, and both the rows and the header then negate the amount, so a
 * cost is shown as a loss either way. Each row also relates its payment to the size of the loan.
 * The sum covers just the loaded pages, so it grows as older ones arrive, and a note tells from
 * when on it counts.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import type { TabProps } from '@/bot/detail/BotDetail';
import { type Income, useFetchOrderIncome } from '@/bot/futuresGrid/records/incomes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { RecordCard } from '@/component/row/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';
import { toOptionalText } from '@/network/answer/fields';
import { DateUtils } from '@/network/date/DateUtils';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { ProfitAmount } from './ProfitAmount';
import { RecordList, type RecordProps, recordRow } from './RecordList';
import { RecordsHeader } from './RecordsHeader';

const loanOf = (bot: ExchangeOrder) => new SafeDecimal(orNaN(toOptionalText(botData(bot).loan_amount)));

/** Positive, whether the server reports interest with or without a sign. */
const interestOf = ({ amount }: Income) => new SafeDecimal(amount).abs();

const InterestRow = recordRow(({ bot, record }: RecordProps<Income>) => {
  const st = useStr();
  const num = useNum();
  const [interest, loan] = [interestOf(record), loanOf(bot)];
  // A loan of zero has no share, and dividing by it would not give a finite number. Otherwise
  // interest of 0.0512 on a loan of 200 is 0.000256, rounded to 0.00026 before it is formatted as
  // a percentage.
  const share = loan.isZero()
    ? '--'
    : num(interest.div(loan).toSignificantDigits(2, SafeDecimal.ROUND_HALF_UP), { style: 'percent' });
  return (
    <RecordCard
      title={st('bot_records_interest_share', { share })}
      time={record.time}
      value={<ProfitAmount amount={interest.negated()} coin={record.coin.toUpperCase()} />}
    />
  );
});

/** Interest that a bot has paid for its loan. */
export const LoanInterest = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  // Interest payments are the only incomes that the server lists for loan grids.
  const pages = useFetchOrderIncome({ id: bot.id, orderType: bot.orderType, isVisible });
  // The list begins with the latest record, so the last one loaded is the oldest. It is undefined
  // both before the first page and for an empty list, and the total is then "--".
  const oldest = pages.listData?.at(-1);
  // An empty list adds up to 0 and not to undefined, which is why the header checks `oldest` as
  // well.
  const sum = pages.listData?.reduce((total, record) => total.plus(interestOf(record)), new SafeDecimal(0));
  return (
    <RecordList
      bot={bot}
      pages={pages}
      Row={InterestRow}
      header={
        <RecordsHeader
          title={st('bot_records_interest')}
          // The total includes only the pages loaded so far.
          note={
            oldest && pages.hasMore
              ? st('bot_records_since', {
                  time: DateUtils.dateFormatter(oldest.time, 'YEAR_MINUTE'),
                })
              : undefined
          }
          total={
            oldest && sum ? (
              <ProfitAmount amount={sum.negated()} coin={oldest.coin.toUpperCase()} />
            ) : (
              <CurrencyText text="--" />
            )
          }
        />
      }
    />
  );
};
