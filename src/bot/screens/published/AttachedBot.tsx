import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { namedEvents } from '@/base/report/namedEvents';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { percentText, toneBySign } from '@/bot/card/figureTexts';
import { publishedReturns } from '@/bot/published/periods';
import {
  type BotReference,
  isNotPublishedError,
  type PublishedBot,
  publishedBot,
  publishedTypeName,
} from '@/bot/published/publishedBot';
import { copyBot } from '@/bot/screens/copy/copyBot';
import { useCopyState } from '@/bot/screens/copy/useCopyState';
import { botCoinOf, tradedCoinsText } from '@/bot/views/botName';
import { isolatedName } from '@/community/people/isolatedName';
import { ExpertLink } from '@/community/views/ExpertLink';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { DualProductCoinIcon } from '@/component/icon/DualProductCoinIcon';
import { Card } from '@/component/layout/Card';
import { useCanReadRecords } from '@/market/catalogue/useSymbols';
import { coinName } from '@/market/pair/coinName';
import { toNumberOrNaN } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';

interface Props {
  bot: BotReference & { isCopied?: boolean };
  /** Post in which the bot is mentioned. */
  feedId?: string;
  /** Replaces the default copy action. */
  onCopy?: () => void;
}

interface CardProps extends Omit<Props, 'bot'> {
  bot: PublishedBot;
  /** The user copies this bot: its page then opens with the user's copies. */
  isCopied?: boolean;
}

const PublishedBotCard = ({ bot, isCopied, feedId, onCopy }: CardProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { id, type, name, leader, order, coin } = bot;
  const { data: returns } = useQuery({ ...publishedReturns(bot), enabled: usePageActive() });
  // Return since the start, as a fraction.
  const returnRate = toNumberOrNaN(returns?.rota);
  const tone = toneBySign(returnRate);
  // Whether the bot can be copied ("open") or not any more ("ended"). For "own", the user's own running bot, the card shows neither
  // a button nor a text.
  const state = useCopyState(bot);
  const tradedCoins = tradedCoinsText(order);
  // Not `type`: grids that moved to a newer service are still published under their old type, and displayed with its name.
  const typeName = st(publishedTypeName(order.orderType));
  // The title is the bot's name, or else its coins, which the line below then doesn't repeat.
  const areCoinsInTitle = !name || name === tradedCoins;
  const open = () => {
    if (feedId) namedEvents.reportOrderFeedEvent('fw_bot_view', type, { feed_id: feedId, order_id: id });
    // 1 is the tab with the user's own copies.
    navigate('BotFeedDetail', { hmOrderId: id, hmOrderType: type, feedId, defaultIndex: isCopied ? 1 : 0 });
  };
  return (
    <Card style={style.card}>
      <TouchableOpacity role="link" onPress={open} style={style.row}>
        <DualProductCoinIcon
          base={botCoinOf(order)}
          quote={coinName(coin)}
          hiddenQuote={type !== 'dual_auto'}
          imageSize={32}
        />
        <View style={style.texts}>
          <Text numberOfLines={1} style={style.name}>
            {isolatedName(name) || tradedCoins}
          </Text>
          <Text numberOfLines={2} style={style.text}>
            {[typeName, !areCoinsInTitle && tradedCoins].filter(Boolean).join(' · ')}
          </Text>
          <ExpertLink id={bot.owner} text={st('copy_list_by', { name: leader })} textStyle={style.text} />
        </View>
        <View style={style.end}>
          <Text style={[style.gain, tone !== 'plain' && style[tone]]}>{percentText(returnRate * 100)}</Text>
          <Text style={style.text}>{st('attached_bot_gain')}</Text>
        </View>
      </TouchableOpacity>
      {state === 'open' && (
        <VButton
          text={st('copy_button')}
          onPress={onCopy ?? (() => copyBot(bot))}
          style={style.copy}
          textStyle={style.copyText}
        />
      )}
      {state === 'ended' && <Text style={style.text}>{st('copy_ended')}</Text>}
    </Card>
  );
};

/** Published bot mentioned in a post. Its data comes from the server, not from the author of the post. */
export const AttachedBot = ({ bot: reference, ...props }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const hasMarkets = useCanReadRecords();
  const isActive = usePageActive();
  const { data, error, isSuccess, refetch } = useQuery({
    ...publishedBot(reference),
    enabled: hasMarkets && isActive,
  });
  if (data) return <PublishedBotCard {...props} bot={data} isCopied={reference.isCopied} />;
  if (!isSuccess && !error)
    return <View role="status" aria-label={st('common_loading')} style={style.skeleton} />;
  const canRetry = !isSuccess && !isNotPublishedError(error);
  const problemText = () => {
    // A successful response without data means that this version of the app doesn't support the bot's type.
    if (isSuccess) return st('copy_unknown');
    return st(canRetry ? 'list_load_failed' : 'public_bot_gone');
  };
  return (
    <TouchableOpacity
      disabled={!canRetry}
      role={canRetry ? 'button' : 'none'}
      onPress={() => void refetch()}
      style={style.missing}
    >
      <Text style={style.text}>{problemText()}</Text>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  card: { gap: 12 },
  missing: { padding: 12, borderRadius: corner.card, backgroundColor: t.bgSub },
  // Same height as the loaded card.
  skeleton: { height: 132, borderRadius: corner.card, backgroundColor: t.fill },
  row: { flexDirection: 'row', gap: 8 },
  texts: { flex: 1, minWidth: 0 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary },
  end: { alignItems: 'flex-end' },
  gain: {
    ...font.large,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  copy: { minHeight: 44 },
  copyText: { fontSize: 14 },
}));
