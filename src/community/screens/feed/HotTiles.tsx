/*
 * Draws one row of the feed as square-topped tiles side by side. The row chooses a bot tile or a
 * session tile by the `type` of each entry and fills the second place with an empty view if there
 * is only one. A bot tile reads from the row's context whether it is on screen and passes this to
 * the hooks for its live copies and its return, while a session tile shows only what its entry
 * contains. Rows are memoised by the identity of their tiles, so changed data must arrive as a new
 * tile object.
 */
import Play from 'lucide-react-native/icons/play';
import { memo } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { publishedTypeName } from '@/bot/published/publishedBot';
import type { FeedItem } from '@/community/feed/feedItem';
import type { ListedBot } from '@/community/feed/listedBot';
import { useLiveFigures } from '@/community/feed/liveFigures';
import { isolatedName } from '@/community/people/isolatedName';
import { ExpertLink } from '@/community/views/ExpertLink';
import { UserAvatar } from '@/community/views/UserAvatar';
import { LinkCard, LinkCardName } from '@/component/button/LinkCard';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { DecorativeImage } from '@/component/picture/DecorativeImage';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useBotCardViewProfitData } from './botData';
import { useIsCardVisible } from './cardVisibility';
import { openListedBot } from './CopyBotCard';
import { listedBotName } from './ListedBotHeader';
import { promotionActionOf } from './promotionCards';

/** Only live sessions are shown as tiles. Other activities have cards. */
type Session = FeedItem<'activity'>['data'];

/** Label and value in a frame. */
const LabeledValue = ({ title, value }: { title: string; value: string }) => {
  // The frame is only as wide as its content. Just the title may shrink, so a long translation
  // gives way before the value does.
  const style = useStyle(styles);
  return (
    <View style={style.box}>
      <Text style={style.boxTitle}>{title}</Text>
      <Text style={style.boxValue}>{value}</Text>
    </View>
  );
};

/** Tile of a popular bot. */
const HomeSquareHotWaterFlowItem = ({ bot }: { bot: ListedBot }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // Visibility is looked up by the key of the row, so both tiles of a row share one answer.
  const isShow = useIsCardVisible();
  // The count from the feed shows until there is a live one, for example 3 and later 8.
  const { copies = bot.copies } = useLiveFigures(bot.id, isShow);
  // `value` is already formatted as a percentage. `isYearly` only selects the label that belongs
  // to it.
  const { isYearly, value } = useBotCardViewProfitData(bot, isShow);
  const { type, coins, leader } = bot;
  // Only the first three coins get an icon. With several coins, each icon after the first overlaps
  // the previous one by 16, so three take 48 + 32 + 32 = 112 instead of 144. Coins serve as React
  // keys and must therefore differ within a bot.
  return (
    <LinkCard onPress={() => openListedBot(bot)} style={style.tile}>
      <View style={style.picture}>
        {coins.slice(0, 3).map((coin, index) => (
          // Futures bots have coins such as "BTC.PERP".
          <IconCoinMarket
            key={coin}
            target={coin.split('.')[0]}
            size={coins.length > 1 ? 48 : 72}
            style={index > 0 && style.next}
          />
        ))}
      </View>
      <View style={style.words}>
        <LabeledValue title={st(isYearly ? 'feed_gain_yearly' : 'word_return')} value={value} />
        <LinkCardName numberOfLines={2} style={style.name}>
          {listedBotName(bot)}
        </LinkCardName>
        <Text numberOfLines={1} style={style.text}>
          {st(publishedTypeName(type))}
        </Text>
        <View style={style.foot}>
          {leader.name !== '' && (
            <>
              <UserAvatar person={leader} size={16} />
              <View style={style.leader}>
                <ExpertLink id={leader.id} text={isolatedName(leader.name)} textStyle={style.text} />
              </View>
            </>
          )}
          <Text style={style.text}>{`${st('copy_bot_list_nnt')} ${num(copies)}`}</Text>
        </View>
      </View>
    </LinkCard>
  );
};

/** Tile of a live session. */
const HomeSquareHotWaterLiveItem = ({ session }: { session: Session }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { whiteFont } = useTheme();
  const { month_minute: date } = useDateFormatter();
  // `image` and `content` may be missing, and an `endTime` of 0 means that no end is shown.
  const { title, content, image, endTime } = session;
  // Without an action, the tile is disabled and loses its link role, so that screen readers don't
  // announce a link that leads nowhere.
  const open = promotionActionOf(session);
  return (
    <TouchableOpacity role={open ? 'link' : 'none'} disabled={!open} onPress={open} style={style.tile}>
      <View style={style.picture}>
        {image !== undefined && <DecorativeImage source={image} contentFit="cover" style={style.whole} />}
        <View style={style.live}>
          <Play size={10} color={whiteFont} fill={whiteFont} />
          <Text style={style.liveText}>{st('feed_live')}</Text>
        </View>
      </View>
      <View style={style.words}>
        {endTime > 0 && <LabeledValue title={st('feed_live_until')} value={date(endTime)} />}
        <Text numberOfLines={2} style={style.name}>
          {title}
        </Text>
        {content !== undefined && (
          <Text numberOfLines={2} style={style.text}>
            {content}
          </Text>
        )}
      </View>
    </TouchableOpacity>
  );
};

/**
 * The type admits activities that aren't live. `isTile` in `feedRows` checks `isLive` before it
 * lets one into a row.
 */
export type Tile = FeedItem<'trading_bot' | 'activity'>;

interface Props {
  /**
   * `groupIntoTiles` puts one or two entries here, and the row's key comes from the first.
   */
  item: readonly Tile[];
}

/** Each new page of the feed creates new arrays with the same tiles, which need no new render. */
const areSame = ({ item: last }: Props, { item }: Props) =>
  last.length === item.length && last.every((tile, index) => tile === item[index]);

/** Row of the feed with one or two tiles, each for a popular bot or a live session. */
export const HotTiles = memo(({ item }: Props) => {
  const style = useStyle(styles);
  // Keys come from the tiles, not their positions. If a second tile joins the row later, it
  // replaces the empty view and the first one stays mounted.
  return (
    <View style={style.row}>
      {item.map((tile) =>
        tile.type === 'activity' ? (
          <HomeSquareHotWaterLiveItem key={tile.key} session={tile.data} />
        ) : (
          <HomeSquareHotWaterFlowItem key={tile.key} bot={tile.data} />
        ),
      )}
      {item.length < 2 && <View style={style.free} />}
    </View>
  );
}, areSame);

/**
 * `tile` and `free` have the same `flex`, so a single tile keeps half of the width. The row
 * stretches both tiles to the same height; `words` fills the rest of it and `marginTop: 'auto'`
 * pushes `foot` down, so the copies of two bots line up even if one name needs two lines.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 12, marginHorizontal: 16, marginBottom: 12 },
  free: { flex: 1 },
  tile: {
    flex: 1,
    minWidth: 0,
    overflow: 'hidden',
    borderRadius: 8,
    borderWidth: 1,
    borderColor: t.divider,
    backgroundColor: t.card,
  },
  picture: {
    aspectRatio: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.bgSub,
  },
  whole: { position: 'absolute', width: '100%', height: '100%' },
  next: { marginStart: -16 },
  words: { flex: 1, padding: 12, gap: 4 },
  box: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    overflow: 'hidden',
    borderRadius: corner.tag,
    borderWidth: 1,
    borderColor: t.accent,
  },
  boxTitle: {
    flexShrink: 1,
    paddingHorizontal: 4,
    ...font.tag,
    color: t.bg,
    backgroundColor: t.accent,
  },
  boxValue: {
    paddingHorizontal: 4,
    ...font.tag,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 4, marginTop: 'auto' },
  leader: { flex: 1, minWidth: 0, marginEnd: 4 },
  live: {
    position: 'absolute',
    top: 8,
    start: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 6,
    borderRadius: corner.tag,
    // Same colour in both themes, as it is on a picture.
    backgroundColor: '#C42A34',
  },
  liveText: { ...font.tag, fontWeight: '600', color: t.whiteFont },
}));
