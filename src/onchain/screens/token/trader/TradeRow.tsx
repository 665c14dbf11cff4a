/*
 * Renders the table of a trader's activities with one token: `TradeTitles` is the line of column
 * titles and `TradeRow` one activity. Both use the same row and column styles, three columns of
 * equal width, so that titles and figures line up. A change to these styles must suit both.
 */
import { Text, View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useAgeText } from '@/community/views/useAgeText';
import { useWalletFormatters } from '@/onchain/amounts';
import type { WalletActivity } from '@/onchain/records/traders';

/** Types that this version doesn't know have no name. */
const names: Partial<Record<WalletActivity['type'], PlainMessageId>> = {
  buy: 'onchain_deed_buy',
  sell: 'onchain_deed_sell',
  transferIn: 'onchain_trade_received',
  transferOut: 'onchain_trade_sent',
};

/** Titles of the columns below. */
export const TradeTitles = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={[style.row, style.titles]}>
      <Text style={[style.nameColumn, style.caption]}>{st('word_time')}</Text>
      <Text style={[style.figure, style.caption]}>{st('word_price')}</Text>
      <Text style={[style.figure, style.caption]}>{st('onchain_trade_amount')}</Text>
    </View>
  );
};

/** A trade or transfer of a token. */
export const TradeRow = ({ activity }: { activity: WalletActivity }) => {
  // The columns hold the type with its age, the price, and the amount with its value in dollars.
  // Under the price of a sale stands the profit realized by it; other types leave that place
  // empty.
  const st = useStr();
  const style = useStyle(styles);
  const { increase, decrease, accent } = useTheme();
  const format = useWalletFormatters();
  const agoText = useAgeText();
  const { type, timestamp, price, amount, cost_usd, realized_profit } = activity;
  // Only purchases and sales have a color of their own. Transfers and unknown types find no entry
  // and fall back to the accent color.
  const color = { buy: increase, sell: decrease }[String(type)] ?? accent;
  // `undefined` for a type without an entry in `names`. The row then shows "--" but keeps its time
  // and figures.
  const name = names[type];
  return (
    <View style={style.row}>
      <View style={style.nameColumn}>
        <Text numberOfLines={1} style={[style.name, { color }]}>
          {name ? st(name) : '--'}
        </Text>
        <Text numberOfLines={1} style={style.caption}>
          {agoText(timestamp * 1000)}
        </Text>
      </View>
      <View style={style.figure}>
        <Text numberOfLines={1} style={style.value}>
          {format.price(price)}
        </Text>
        {type === 'sell' && (
          <Text numberOfLines={1} style={style.caption}>
            {format.dollars(realized_profit, { sign: 'always', short: true })}
          </Text>
        )}
      </View>
      <View style={style.figure}>
        <Text numberOfLines={1} style={style.value}>
          {format.amount(amount)}
        </Text>
        <Text numberOfLines={1} style={style.caption}>
          {format.dollars(cost_usd, { short: true })}
        </Text>
      </View>
    </View>
  );
};

/**
 * `titles` comes after `row` in the style array and so lowers the minimum height from 56 to 24.
 * `tabular-nums` gives digits the same width, which keeps figures steady from row to row.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 16 },
  titles: { minHeight: 24 },
  nameColumn: { flex: 1, gap: 2 },
  figure: { flex: 1, gap: 2, alignItems: 'flex-end', textAlign: 'right' },
  name: { ...font.body, fontWeight: '600' },
  value: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  caption: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
