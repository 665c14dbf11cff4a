/*
 * Sums up a published bot above the form to copy it: its name and leader, its results, its price
 * range and what a copy does. The bot itself comes from the parent, while its gain is read by a
 * separate query, so the head appears at once and the figures that depend on the gain follow.
 */
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { coinName, percentText, toneOf, unknown } from '@/bot/card/figureTexts';
import { listingOf } from '@/bot/list/listings';
import { moonPoints } from '@/bot/copy/moonPoints';
import { type PublishedBot, publishedKindName } from '@/bot/published/record';
import { publishedGain } from '@/bot/published/periods';
import { calculateAnnualized } from '@/bot/card/yearlyRate';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { useQuery } from '@/network/query/useQuery';
import { BotRange, rangeOf } from '../card/BotRange';
import { CardFigures } from '../card/CardFigures';
import { coinOfBot, tradedBy } from '../card/botName';

/** Whose bot it is, how it has done, and what copying it means. */
export const PublishedHead = ({ bot }: { bot: PublishedBot }) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const { name, leader, type, order, copies, leaderShare, ratios } = bot;
  const { data: gain } = useQuery(publishedGain(bot));
  // A bot with `ratios` is described by its coins, such as "BTC, ETH". Others have an empty array
  // and are described by their order.
  const trades = ratios.length ? ratios.map(({ base }) => coinName(base)).join(', ') : tradedBy(order);
  const isFollowing = listingOf(type)?.copiedBy === 'trader';
  // Following a trader is checked first, so such a bot gets the text about following even if it
  // has `ratios`. Then bots with several shares are told apart from those that copy the settings
  // of one bot.
  const meaning = isFollowing ? 'copy_follow_text' : ratios.length ? 'copy_coins_text' : 'copy_once_text';
  // The gain is a fraction: 0.05 becomes 5. It stays undefined until it's read, so that the
  // figures show as unknown and not as 0%.
  const percent = gain === undefined ? undefined : gain * 100;
  // Expects the gain in percent, not as a fraction. The creation and closing times give the period
  // that the gain is scaled from.
  const yearly =
    percent === undefined
      ? unknown
      : calculateAnnualized({
          isRunning: order.isRunning,
          percent,
          createTime: order.timestamp,
          closeTime: order.closeTimestamp,
        });
  // A gain that isn't read yet gets the tone of zero. The yearly figure shares this tone instead
  // of having its own.
  const tone = toneOf(gain ?? 0);
  const isVisible = usePageActive();
  const range = rangeOf(order);
  // Without a name, the title shows the traded coins. The texts of `moonPoints` also serve as
  // keys, so they must differ from each other. `leaderShare` is a fraction, 0.1 being shown as
  // 10%, and the sentence about it is left out if it's 0 or `NaN`, as neither is greater than 0.
  return (
    <View style={style.head}>
      <View style={style.row}>
        <IconCoinMarket target={coinOfBot(order)} size={40} />
        <View style={style.words}>
          <Text role="heading" style={style.name}>
            {name || trades}
          </Text>
          <Text style={style.text}>
            {[$st(publishedKindName(order.orderType)), trades, $st('copy_list_by', { name: leader })].join(
              ' · ',
            )}
          </Text>
        </View>
      </View>
      <CardFigures
        figures={[
          { title: $st('copy_gain'), value: percent === undefined ? unknown : percentText(percent), tone },
          { title: $st('bot_card_yearly'), value: yearly, tone },
          { title: $st('copy_copies'), value: $num(copies) },
        ]}
      />
      {range && <BotRange bot={order} {...{ range, isVisible }} />}
      {moonPoints(bot).map((text) => (
        <Text key={text} style={style.text}>{`• ${text}`}</Text>
      ))}
      <Text style={style.text}>
        {$st(meaning, { name: leader })}
        {leaderShare > 0 &&
          ` ${$st('copy_share_text', { name: leader, percent: $num(leaderShare, { style: 'percent' }) })}`}
      </Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  head: { gap: 12 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, gap: 2 },
  name: { fontSize: 20, lineHeight: 26, fontWeight: '600', color: t.accent },
  text: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
