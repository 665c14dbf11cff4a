/*
 * Renders the card of a published bot and opens its details. The upper part of the card is one
 * link to the bot, and the foot holds the latest activity and separate buttons for discussion and
 * copying. The bot's own data comes in as `item`, while the latest activity is read from the live
 * figures by bot id. `openListedBot` is exported so that other cards with a bot open it in the
 * same way, with the same analytics event.
 */
import MessageCircle from 'lucide-react-native/icons/message-circle';
import { memo } from 'react';
import { Text, View } from 'react-native';
import { namedEvents } from '@/base/report/namedEvents';
import { navigate } from '@/base/route/navigation';
import { getOrderLastingTimeShortVersion } from '@/base/texts/lastingTime';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { actionWithAmount } from '@/bot/published/actionTitle';
import type { ListedBot } from '@/community/feed/listedBot';
import { useLiveFigures } from '@/community/feed/liveFigures';
import { isolatedName } from '@/community/people/isolatedName';
import { withSignInCheck } from '@/community/views/withSignInCheck';
import { actionLabel } from '@/component/button/actionLabel';
import { LinkCard } from '@/component/button/LinkCard';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CopyBotCardBotDataView } from './botData';
import { useIsCardVisible } from './cardVisibility';
import { ListedBotHeader, listedBotName } from './ListedBotHeader';

/** `feedId`: id of the post with the link to the bot. */
export const openListedBot = ({ id, type, isCopied }: ListedBot, feedId?: string) => {
  // Without a post, as when the bot's own card is pressed, `feedId` is undefined both in the event
  // and in the route.
  namedEvents.reportOrderFeedEvent('fw_bot_view', type, { feed_id: feedId, order_id: id });
  // The second tab shows the user's copies.
  navigate('BotFeedDetail', { hmOrderId: id, hmOrderType: type, feedId, defaultIndex: isCopied ? 1 : 0 });
};

/** Shows whether a moderator has pinned or hidden the bot. */
export const CopyBotCardCopedStatusView = ({ isTop, isHidden }: Pick<ListedBot, 'isTop' | 'isHidden'>) => {
  const st = useStr();
  const style = useStyle(styles);
  // Flags that aren't set leave `false` or undefined here, which the filter removes. Both flags
  // give two texts joined by " & ", one gives its text alone, and none gives an empty string, for
  // which nothing is rendered.
  const states = [isTop && st('copy_bot_top_status'), isHidden && st('copy_bot_hidden_status')];
  const text = states.filter(Boolean).join(' & ');
  return text !== '' && <Text style={style.status}>{text}</Text>;
};

/** The latest post or action below the bot. Until there is one, the time for which the bot has run. */
const Latest = ({ bot }: { bot: ListedBot }) => {
  const st = useStr();
  const style = useStyle(styles);
  // The card's visibility is passed along with the id, so this component has to be rendered where
  // `useIsCardVisible` refers to its card.
  const { latest } = useLiveFigures(bot.id, useIsCardVisible());
  const { startTime } = bot;
  // An empty label omits "Running for", which `feed_running` contains.
  const age = getOrderLastingTimeShortVersion({ isRunning: true, startTime, label: '', isRough: true });
  // The order of the cases matters: a missing entry and "create" are handled first, so the code
  // below can rely on `latest` and treat an absent action as a post. Without a start time the text
  // is empty, and the computed age goes unused.
  const latestText = () => {
    // Publishing is not worth mentioning, as all listed bots are published.
    if (!latest || latest.action === 'create')
      return startTime ? st('feed_running', { time: age.trim() }) : '';
    const someone = isolatedName(latest.author.name) || st('community_somebody');
    // Entries without an action are posts.
    if (!latest.action) return st('feed_said', { someone });
    // The check for an empty id is needed because two missing ids would be equal: with '' for both
    // author and leader, an unknown person would be described as the leader.
    const isLeader = latest.author.id !== '' && latest.author.id === bot.leader.id;
    return actionWithAmount(latest, { someone, isLeader, type: bot.type });
  };
  return (
    <Text numberOfLines={2} style={style.latest}>
      {latestText()}
    </Text>
  );
};

/** Card of a published bot. */
export const CopyBotCard = memo(({ item }: { item: ListedBot }) => {
  // Because of `memo`, the card renders again only for another `item` object or a change in its
  // own hooks. A bot must therefore be replaced rather than modified. The live figures are read
  // inside `Latest`, so a new entry doesn't render the whole card again.
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { id, type, isTop, isHidden } = item;
  // Discussion and copying identify the bot with the same two parameters; the discussion adds
  // which list to open.
  const botParams = { hmOrderId: id, hmOrderType: type };
  // The foot is outside `LinkCard`, so pressing its buttons doesn't also open the bot. The status
  // comes last because it is positioned over the top corner and has to be painted above the
  // header.
  return (
    <View style={style.card}>
      <LinkCard onPress={() => openListedBot(item)} style={style.matter}>
        <ListedBotHeader bot={item} />
        <CopyBotCardBotDataView bot={item} />
      </LinkCard>
      <View style={style.foot}>
        <Latest bot={item} />
        <TouchableOpacity
          role="link"
          aria-label={actionLabel(st('feed_discussion'), listedBotName(item))}
          onPress={() => navigate('PublishedRecordsPage', { ...botParams, list: 'discussion' })}
          style={style.comments}
        >
          <MessageCircle size={20} color={secondary} />
        </TouchableOpacity>
        <TouchableOpacity
          role="button"
          aria-label={actionLabel(st('feed_copy'), listedBotName(item))}
          hitSlop={6}
          onPress={withSignInCheck(() => navigate('CopyBotPage', botParams))}
          style={style.copy}
        >
          <Text style={style.copyText}>{st('feed_copy')}</Text>
        </TouchableOpacity>
      </View>
      <CopyBotCardCopedStatusView isTop={isTop} isHidden={isHidden} />
    </View>
  );
});

/**
 * The copy button is at least 32 high, and its `hitSlop` of 6 on each side makes that 44 to the
 * touch. The comments button is 44 wide, and its end margin of -12 cancels the gap of 12, so the
 * two buttons adjoin without overlapping. `overflow: 'hidden'` on the card clips the status to the
 * rounded corner.
 */
const styles = createStyles((t) => ({
  card: {
    overflow: 'hidden',
    marginHorizontal: 16,
    marginBottom: 12,
    borderRadius: corner.card,
    borderWidth: 1,
    borderColor: t.divider,
    backgroundColor: t.card,
  },
  matter: { padding: 16, paddingBottom: 12, gap: 12 },
  foot: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingBottom: 12,
  },
  latest: { flex: 1, ...font.label, color: t.secondary },
  comments: { width: 44, height: 44, marginEnd: -12, alignItems: 'center', justifyContent: 'center' },
  copy: {
    minHeight: 32,
    justifyContent: 'center',
    paddingHorizontal: 16,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  copyText: { ...font.body, fontWeight: '600', color: t.accent },
  status: {
    position: 'absolute',
    top: 0,
    end: 0,
    height: 20,
    paddingHorizontal: 8,
    borderBottomStartRadius: 10,
    overflow: 'hidden',
    fontSize: 11,
    lineHeight: 20,
    fontWeight: '600',
    color: t.accentSub,
    backgroundColor: t.fill,
  },
}));
