import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Tag } from '@/bot/card/BotPresentation';
import { gridTag, leverageTag } from '@/bot/card/presentations/directionTags';
import { publishedTypeName } from '@/bot/published/publishedBot';
import { Tags } from '@/bot/views/Tags';
import type { ListedBot } from '@/community/feed/listedBot';
import { isolatedName } from '@/community/people/isolatedName';
import { ExpertLink } from '@/community/views/ExpertLink';
import { UserAvatar } from '@/community/views/UserAvatar';
import { LinkCardName } from '@/component/button/LinkCard';
import { DualProductCoinIcon } from '@/component/icon/DualProductCoinIcon';
import { coinName } from '@/market/pair/coinName';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';

/**
 * Futures grids have tags for their direction and leverage. Smart copies can trade by the signals of a strategy; a tag then shows
 * until when it sends them. Other bots have no tags.
 */
const useTags = ({ type, trend, customType, leverage, isFutures, signalEnd }: ListedBot): Tag[] => {
  const st = useStr();
  const { month_minute: date } = useDateFormatter();
  const futures = { text: st('tab_bar_trade_future') };
  if (type === 'future_grid_v4')
    return [
      futures,
      ...(trend ? [gridTag(trend, customType)] : []),
      ...(leverage ? [leverageTag(Number(leverage))] : []),
    ];
  if (type !== 'smart_copy') return [];
  return [
    ...(isFutures ? [futures] : []),
    ...(signalEnd > now() ? [{ text: st('feed_signal_until', { date: date(signalEnd) }) }] : []),
  ];
};

export const listedBotName = ({ name, coins }: ListedBot): string =>
  isolatedName(name) || coins.map(coinName).join(', ');

/** Name, kind and leader of a published bot. */
export const ListedBotHeader = ({ bot }: { bot: ListedBot }) => {
  const st = useStr();
  const style = useStyle(styles);
  const tags = useTags(bot);
  // `coins` are the traded ones, `coin` is that of the investment.
  const { type, coins, coin, leader } = bot;
  // On a narrow phone, there is no room for both leader and kind; the tags already imply the kind.
  const isKindInTags = type === 'future_grid_v4' && leader.name !== '';
  return (
    <View style={style.head}>
      <DualProductCoinIcon
        // Futures bots have coins such as "BTC.PERP".
        base={coins[0]?.split('.')[0]}
        quote={coinName(coin)}
        // Dual investments pay out either coin, so the icon shows both.
        hiddenQuote={type !== 'dual_auto'}
        imageSize={32}
      />
      <View style={style.words}>
        <LinkCardName numberOfLines={1} style={style.name}>
          {listedBotName(bot)}
        </LinkCardName>
        <View style={style.line}>
          {leader.name !== '' && <UserAvatar person={{ ...leader, isExpert: false }} size={16} />}
          {leader.name !== '' && (
            <ExpertLink id={leader.id} text={isolatedName(leader.name)} textStyle={style.text} />
          )}
          {!isKindInTags && (
            <Text numberOfLines={1} style={[style.text, style.kind]}>
              {`${leader.name ? '· ' : ''}${st(publishedTypeName(type))}`}
            </Text>
          )}
          <Tags tags={tags} style={style.tag} />
        </View>
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, minWidth: 0 },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { flexShrink: 1, ...font.label, color: t.secondary },
  kind: { marginEnd: 4 },
  tag: { flexShrink: 0 },
}));
