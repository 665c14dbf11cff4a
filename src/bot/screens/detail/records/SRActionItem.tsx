/*
 * Renders one rebalance as a card: a title chosen by the record's type, the change of the
 * investment if there was one, and a row for each trade. A row combines the coin, a bar and the
 * figures. The bars are scaled within the record, so the longest one marks its largest trade and
 * lengths can't be compared between cards. A record without trades gets a short text instead,
 * unless the settings of the bot are hidden.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { priceText } from '@/bot/card/figureTexts';
import type { Rebalance } from '@/bot/detail/records/rebalances';
import { areSettingsHidden } from '@/bot/published/publishedBot';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { FractionBar } from '@/component/progress/FractionBar';
import { ParamsList } from '@/component/row/ParamsList';
import { RecordCard } from '@/component/row/RecordCard';
import { coinName } from '@/market/pair/coinName';
import { type RecordProps, recordRow } from './RecordList';

/** By type of the record. All other types are ordinary rebalancings. */
const titles = {
  add_position: 'bot_records_added',
  reduce_position: 'bot_records_taken_out',
  modify_portfolio: 'bot_records_coins_changed',
} as const;
/**
 * Checks own keys because `in` would also accept inherited names such as "toString". The type
 * guard lets `titles[type]` compile without a cast.
 */
const hasTitle = (type: string): type is keyof typeof titles => Object.hasOwn(titles, type);

/**
 * Value of a trade in the quote coin: 0.5 coins at an average price of 200 are worth 100. Amounts
 * of different coins couldn't be compared directly.
 */
const valueOf = ({ amount, averagePrice }: Rebalance['trades'][number]) => amount * averagePrice;

/**
 * Trades by which a bot of the type "SR" (smart rebalance) has restored the shares of its coins. The bars compare their values.
 */
export const SRActionItem = recordRow(({ bot, record }: RecordProps<Rebalance>) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { increase, decrease } = useTheme();
  const { type, time, trades, investmentChange } = record;
  // The server omits the trades of bots with hidden settings, as they would reveal the shares of the coins.
  const isHidden = bot.isPublished && areSettingsHidden(bot);
  const coin = coinName(bot.quote);
  // The largest value gets a full bar: trades worth 100 and 250 have the shares 0.4 and 1. Without
  // trades this is `-Infinity`, which no bar uses, as none is rendered.
  const maxValue = Math.max(...trades.map(valueOf));
  return (
    <RecordCard title={st(hasTitle(type) ? titles[type] : 'bot_records_rebalance')} time={time}>
      <ParamsList
        omitEmpty
        data={[
          {
            title: st('bot_grid_confirm_invest'),
            value:
              investmentChange === undefined ? undefined : num(investmentChange, { sign: 'always', coin }),
          },
        ]}
      />
      {trades.map((trade) => {
        const { base, baseDisplay, side, amount, averagePrice } = trade;
        // Any side other than "buy" is worded and coloured as a sale.
        const isBuy = side === 'buy';
        // The key needs both parts: the coin alone would clash if a record held a purchase and a
        // sale of it.
        return (
          <View key={`${side} ${base}`} style={style.trade}>
            <View style={style.coin}>
              <IconCoinMarket target={base} size={20} />
              <Text style={style.text}>
                {st(isBuy ? 'grid_transaction_buy' : 'grid_transaction_sell', { base: baseDisplay })}
              </Text>
            </View>
            <FractionBar
              share={valueOf(trade) / maxValue}
              color={isBuy ? increase : decrease}
              style={style.bar}
            />
            <View style={style.figures}>
              <Text style={style.amount}>{num(amount, { precision: 8 })}</Text>
              <Text style={style.quiet}>
                {st('bot_records_at', {
                  price: priceText(averagePrice, { base, quote: bot.quote }, num, coin),
                })}
              </Text>
            </View>
          </View>
        );
      })}
      {!trades.length && !isHidden && <Text style={style.quiet}>{st('bot_records_no_trades')}</Text>}
    </RecordCard>
  );
});

/**
 * The flex values split the width left by the two gaps in the ratio 1.5 : 1 : 2. In a row of 294,
 * the gaps take 24, and the coin, bar and figures get 90, 60 and 120. Since no width depends on
 * the content, the bars of all rows line up.
 */
const styles = createStyles((t) => ({
  trade: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 4 },
  coin: { flex: 1.5, flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flexShrink: 1, ...font.label, color: t.accent },
  bar: { flex: 1 },
  figures: { flex: 2, alignItems: 'flex-end' },
  amount: {
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  quiet: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
