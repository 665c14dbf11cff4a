/*
 * Breaks the profit of one day down by coin, below a total in USDT. The amounts come from the
 * caller, and only the prices are loaded here. `structuredDayProfit` combines both and returns the
 * total and two groups of coins, which are shown one after the other in a single list. The notice
 * at the end gives the times of end and payment in the user's local time.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { VolatileText } from '@/component/text/VolatileText';
import { structuredDayProfit } from '@/earn/dual/orders/dailyProfit';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { DateUtils } from '@/network/date/DateUtils';

/** Investments are paid at 17:00, one hour after their end, in the exchange's time zone UTC+8. */
const [paymentTime, endTime] = [DateUtils.getLocalHourAndZone(17, 8), DateUtils.getLocalHourAndZone(16, 8)];

/**
 * The chart fills in `timestamp` and `rows` when it opens the sheet. It leaves out coins with a
 * profit of zero and doesn't open the sheet without rows.
 */
interface Props {
  /** The day, in milliseconds. */
  timestamp: number;
  /** Profit of that day, each in its own coin. */
  rows: readonly { coin: string; amount: number }[];
  /**
   * Not among the values that the chart passes to `openLazySheet`. The button calls it to close
   * the sheet.
   */
  onDone: () => void;
}

/** Profit of one day, by coin. */
export default function StructuredOverviewProfitDetailSheet({ timestamp, rows, onDone }: Props) {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_day } = useDateFormatter();
  // Asks for one ticker per coin, quoted in USDT. The quote must match the lookup key below, as in
  // 'BTC/USDT', or no price would be found.
  const prices = useTickerBatch({ symbols: rows.map(({ coin }) => ({ base: coin, quote: 'USDT' })) });
  // While a ticker is missing, `delivery` is undefined, and the row is passed on without a price
  // instead of being dropped.
  const { usdCoins, notUsdCoins, total } = structuredDayProfit(
    // `delivery` is the settlement price. That of the day isn't loaded, so the current price is used.
    rows.map((row) => ({ ...row, delivery: prices.get(`${row.coin}/USDT`)?.latest })),
  );
  // An undefined total is shown as '--', so it can't be mistaken for a profit of zero. The amounts
  // in the list stay in their own coins.
  return (
    <SheetFrame title={year_day(timestamp)} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
      <View style={style.matter}>
        <VolatileText value={Number(total)} style={style.figure}>
          {total === undefined ? '--' : num(total, { precision: 2, pad: true, sign: 'always', coin: 'USDT' })}
        </VolatileText>
        <ParamsList
          data={[...usdCoins, ...notUsdCoins].map(({ coin, amount }) => ({
            title: SymbolDataProvider.getCoinDisplay(coin),
            value: num(amount, { precision: 8, sign: 'always' }),
          }))}
        />
        <Text style={style.note}>{st('structured_profit_note')}</Text>
        <Text style={style.notice}>
          {st('structured_profit_due', {
            end: endTime.localTime,
            payment: paymentTime.localTime,
            zone: endTime.zone,
          })}
        </Text>
      </View>
    </SheetFrame>
  );
}

/**
 * Tabular digits are equally wide, so the centred total doesn't shift when a new price changes its
 * digits.
 */
const styles = createStyles((t) => ({
  matter: { gap: 12 },
  figure: {
    ...font.figure,
    fontWeight: '600',
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
  note: { ...font.label, color: t.secondary },
  notice: {
    padding: 12,
    borderRadius: corner.control,
    ...font.label,
    color: t.accentSub,
    backgroundColor: t.fill,
  },
}));
