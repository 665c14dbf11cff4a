/*
 * Shows an order in one of two forms, depending on `hasTraded`. An order that hasn't traded
 * becomes a single sentence with its coin and price. Otherwise the left column has the side, the
 * time and a possible reason, and the right column has the value, the amount with its price, and
 * the fee. Both forms share the names and the price text, which are therefore prepared before the
 * choice.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { priceText } from '@/bot/card/figureTexts';
import { readableAmount, readableFee } from '@/bot/detail/records/readableAmounts';
import { hasTraded, type SCTriggerSource, type Trade } from '@/bot/detail/records/trades';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';

/**
 * Reasons for orders of a bot that follows signals. Ordinary orders show none. `TAKEOVER`: the exchange took over the position.
 * Both merges: it was combined with another position.
 */
const sources: Record<SCTriggerSource, PlainMessageId | undefined> = {
  SIGNAL: 'bot_records_by_signal',
  PROFIT_STOP: 'trade_take_profit',
  LOSS_STOP: 'trade_stop_loss',
  PARTIAL_PROFIT_STOP: 'bot_records_by_part_stop',
  MANUAL: 'bot_records_by_hand',
  NORMAL: undefined,
  LIQUIDATION: 'bot_records_by_liquidation',
  TAKEOVER: 'order_canceled_by_takeover_title',
  INNERMERGE: 'bot_records_by_merge',
  CROSSMERGE: 'bot_records_by_merge',
};

/** One order of a bot: amount, price, fee and reason. */
export const TradeLine = ({ trade }: { trade: Trade }) => {
  // All hooks have to stay above the early return for open orders. An order that trades later
  // would otherwise change the number of hooks between two renders, which React doesn't allow.
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_minute } = useDateFormatter();
  const { base, quote, isBuy, source } = trade;
  // Stays `undefined` both for an order without a source and for `NORMAL`, so neither gets a line
  // for the reason.
  const reason = source && sources[source];
  // The pair may be unknown. The base then takes its display name from the coin lookup, while the
  // quote is shown as the trade names it.
  const pair = SymbolDataProvider.getSymbol(base, quote);
  const coin = pair?.baseDisplay ?? SymbolDataProvider.getCoinDisplay(base);
  const quoteName = pair?.quoteDisplay ?? quote;
  const price = priceText(trade.price, trade, num, quoteName);
  // An open order only shows what it will buy or sell.
  if (!hasTraded(trade)) {
    // Time, value and fee are left out here.
    const text = isBuy ? 'mtg_transaction_to_bought' : 'mtg_transaction_to_sold';
    return <Text style={style.quiet}>{st(text, { base: coin, price })}</Text>;
  }
  // `side` has the colour for sales, and `buy` comes after it in the array to replace that colour.
  // For sales the entry is `false`, which React Native ignores.
  return (
    <View style={style.line}>
      <View>
        <Text style={[style.side, isBuy && style.buy]}>
          {st(isBuy ? 'grid_transaction_buy' : 'grid_transaction_sell', { base: coin })}
        </Text>
        <Text style={style.quiet}>{year_minute(trade.time)}</Text>
        {reason && <Text style={style.quiet}>{st(reason)}</Text>}
      </View>
      <View style={style.figures}>
        <Text style={style.figure}>{readableAmount(num, trade.value, quoteName)}</Text>
        <Text style={style.quiet}>
          {st('bot_records_amount_at', { amount: num(trade.amount, { precision: 8 }), price })}
        </Text>
        <Text style={style.quiet}>
          {st('bot_records_fee', { fee: readableFee(num, trade.fee, quoteName) })}
        </Text>
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 16, paddingVertical: 4 },
  side: { ...font.label, fontWeight: '600', color: t.decrease },
  buy: { color: t.increase },
  figures: { flexShrink: 1, alignItems: 'flex-end' },
  figure: {
    textAlign: 'right',
    ...font.body,
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  quiet: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
