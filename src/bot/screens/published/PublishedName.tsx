/*
 * Draws the head of a published bot: a coin icon, and next to it the name as a heading, a line
 * that leads to the leader, and a row of tags. What is shown comes from `bot`; the route is read
 * only for `feedId`, which decides whether a press on the leader reports one event or two. The
 * traded coins stand in for a missing name and otherwise become a tag.
 */
import { Text, View } from 'react-native';
import { namedEvents } from '@/base/report/namedEvents';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { tagsOf } from '@/bot/card/presentations';
import { type PublishedBot, publishedTypeName } from '@/bot/published/publishedBot';
import { botCoinOf, tradedCoinsText } from '@/bot/views/botName';
import { Tags } from '@/bot/views/Tags';
import { isolatedName } from '@/community/people/isolatedName';
import { openExpert } from '@/community/views/openExpert';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { DualProductCoinIcon } from '@/component/icon/DualProductCoinIcon';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { TagView } from '@/component/text/TagView';
import { coinName } from '@/market/pair/coinName';
import { report } from '@/network/report/analytics';

interface Props {
  bot: PublishedBot;
  /** The page has no other title. */
  isPageTitle?: boolean;
}

/** Name, leader and kind of a published bot. */
export const PublishedName = ({ bot, isPageTitle = false }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // `leader` is a name, and `owner` the user id of that leader.
  const { id, type, name, leader, owner, order, ratios } = bot;
  // Several ratios give a joined list such as "BTC, ETH"; one or none leaves the text to
  // `tradedCoinsText`. An empty `name` makes this text the heading. Otherwise it becomes a tag,
  // unless it equals the name, so the same words never stand in both places.
  const tradedCoins =
    ratios.length > 1 ? ratios.map(({ base }) => coinName(base)).join(', ') : tradedCoinsText(order);
  // Only set if the page was opened from a post.
  const { feedId } = useParams('BotFeedDetail') ?? {};
  const openLeader = () => {
    // Needs the post's id, so this event is skipped when the page was opened in another way. The
    // next one is sent on each press.
    if (feedId) report('homepage_discover_detail_parameter_kol', { feed_id: feedId, hm_order_type: type });
    namedEvents.reportOrderFeedEvent('fw_detail_publisher', type, { order_id: id });
    openExpert(owner);
  };
  return (
    <View style={style.row}>
      {type === 'dual_auto' ? (
        <DualProductCoinIcon base={botCoinOf(order)} quote={bot.coin} imageSize={48} />
      ) : (
        <IconCoinMarket target={botCoinOf(order)} size={48} />
      )}
      <View style={style.texts}>
        <Text role="heading" aria-level={isPageTitle ? 1 : 2} style={style.name}>
          {name || tradedCoins}
        </Text>
        <TouchableOpacity
          // Without an id, a message appears.
          role={owner ? 'link' : 'button'}
          onPress={openLeader}
        >
          <Text style={style.leader}>{st('copy_list_by', { name: isolatedName(leader) })}</Text>
        </TouchableOpacity>
        <View style={style.tags}>
          <TagView>{st(publishedTypeName(order.orderType))}</TagView>
          {name !== '' && name !== tradedCoins && <TagView>{tradedCoins}</TagView>}
          <Tags tags={tagsOf(order)} />
          {!order.isRunning && <TagView>{st('bot_card_ended')}</TagView>}
        </View>
      </View>
    </View>
  );
};

/**
 * `texts` takes the width that the icon leaves, and `tags` wraps, so many tags grow downwards
 * instead of running out of the row.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 12 },
  texts: { flex: 1, gap: 2 },
  name: { ...font.title, fontWeight: '600', color: t.accent },
  leader: { ...font.body, color: t.secondary },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 4, paddingTop: 4 },
}));
