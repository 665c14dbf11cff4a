import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { TabProps } from '@/bot/detail/BotDetail';
import { type Payment, usePayments } from '@/bot/detail/records/payments';
import { RecordCard } from '@/component/row/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';
import { coinName } from '@/market/pair/coinName';
import { rateFormat } from '@/network/number/moneyFormat';
import { ProfitAmount } from './ProfitAmount';
import { RecordList, type RecordProps, recordRow } from './RecordList';

/** Titles for types of bots that earn interest or staking rewards. All others receive funding fees. */
const titles = {
  enhanced_aip: 'bot_records_staking',
  bitfinex_certificate: 'bot_records_interest',
} as const;
const hasTitle = (type: string): type is keyof typeof titles => Object.hasOwn(titles, type);

export const PaymentRow = recordRow(({ bot, record }: RecordProps<Payment>) => {
  const st = useStr();
  const num = useNum();
  const { time, amount, coin, yearlyRate, isCollected } = record;
  const title = st(hasTitle(bot.orderType) ? titles[bot.orderType] : 'fund_records_funding');
  const rate = yearlyRate && num(yearlyRate, rateFormat);
  const paymentTitle = rate ? st('bot_records_paid_at', { title, rate }) : title;
  return (
    <RecordCard
      title={isCollected ? st('bot_records_collected') : paymentTitle}
      time={time}
      value={
        // The user withdrew earlier interest, which already counted as a profit when it was paid.
        isCollected ? (
          <CurrencyText
            text={num(amount, { precision: 'default', of: coinName(coin) })}
            currency={coinName(coin)}
          />
        ) : (
          // Daily interest can be less than a cent.
          <ProfitAmount
            amount={amount}
            coin={coinName(coin)}
            precision={hasTitle(bot.orderType) ? 8 : undefined}
          />
        )
      }
    />
  );
});

/** Interest, staking rewards or funding fees that a bot has received. */
export const Payments = ({ bot, isVisible }: TabProps) => (
  <RecordList bot={bot} pages={usePayments(bot, isVisible)} Row={PaymentRow} />
);
