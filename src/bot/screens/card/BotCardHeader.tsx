import { Text, View } from 'react-native';
import { getOrderLastingTimeShortVersion } from '@/base/texts/lastingTime';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Figure, Tag } from '@/bot/card/BotPresentation';
import { botData, isAwaitingTrigger, isClosing, isStartKnown, runningPeriodOf } from '@/bot/card/botState';
import { catalogueNameOf } from '@/bot/card/catalogueName';
import { textByDynamicId } from '@/bot/card/figureTexts';
import { stepText } from '@/bot/card/stuck';
import { endReason } from '@/bot/detail/endReason';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { botCoinOf, botNameOf } from '@/bot/views/botName';
import { Tags } from '@/bot/views/Tags';
import { isolatedName } from '@/community/people/isolatedName';
import { useMinuteTick } from '@/component/hooks/useMinuteTick';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { TagView } from '@/component/text/TagView';
import { closedReasonOf } from '@/earn/dual/bot/autoState';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { toOptionalText } from '@/network/answer/fields';
import { hour } from '@/network/clock/spans';
import { DateUtils } from '@/network/date/DateUtils';
import { CardTotalProfit } from './CardTotalProfit';

interface Props {
  bot: ExchangeOrder;
  tags?: readonly Tag[];
  /** Total profit. Undefined for orders without one. */
  total?: Figure;
  /** Shows "Ended" next to the name. Lists of closed bots don't need it. */
  isStamped?: boolean;
  /** The card shows the bot's tips below the header. */
  hasTips?: boolean;
}

/** Reason why a bot has ended, or its state if the server gives none. Dual investments have reasons of their own. */
const endReasonOf = (bot: ExchangeOrder): string => {
  const dual = toDualBot(bot);
  const [dualReason] = dual ? closedReasonOf(dual) : [];
  const state = bot.state === 'canceled' ? 'order_status_canceled' : 'order_status_traded';
  return (endReason(bot)?.name ?? textByDynamicId(dualReason || state)).replaceAll('\n', ', ');
};

/**
 * The kind of a bot, how long it has been running, and why it has ended. Returns only the kind while the bot waits for its trigger
 * price and a tip explains that (`hasTips`), or if it is closed before the price is reached.
 */
export const useBotStatusText = (bot: ExchangeOrder, hasTips = false): string => {
  const st = useStr();
  useMinuteTick();
  const { isRunning, closeTimestamp } = bot;
  const { startTime } = runningPeriodOf(bot);
  const leader = isFollow(bot) && toOptionalText(botData(bot).kol_nickname);
  const kind = [st(catalogueNameOf(bot)), leader && st('copy_list_by', { name: isolatedName(leader) })]
    .filter(Boolean)
    .join(' · ');
  const step = stepText(bot);
  const isWaiting = isAwaitingTrigger(bot);
  if (isWaiting && !step && (hasTips || isClosing(bot))) return kind;
  if (isRunning) {
    const durationOptions = {
      isRunning,
      isWaiting,
      startTime,
      // Omits "Running for" before the duration.
      label: '',
      // Omits minutes after the first day.
      isRough: true,
    };
    // While a bot is starting, stopping or paused, the step replaces the duration.
    if (step) return `${kind} · ${step}`;
    return isWaiting || isStartKnown(bot)
      ? `${kind} · ${getOrderLastingTimeShortVersion(durationOptions).trim()}`
      : kind;
  }
  if (!closeTimestamp) return `${kind} · ${endReasonOf(bot)}`;
  const duration = closeTimestamp - startTime;
  // Closed bots show minutes only if they ran for less than an hour: their page has the exact times.
  const endTime = duration < hour ? closeTimestamp : closeTimestamp - (duration % hour);
  const durationOptions = { isRunning, startTime, endTime, label: '', isRough: true };
  const durationText = st('bot_card_ran', { time: getOrderLastingTimeShortVersion(durationOptions).trim() });
  return [
    kind,
    endReasonOf(bot),
    DateUtils.dateFormatter(closeTimestamp, 'YEAR_DAY'),
    // Keeps numbers and units on one line.
    ...(isStartKnown(bot) ? [durationText.replaceAll(' ', '\u00A0')] : []),
  ].join(' · ');
};

/** Header of a bot card: name, status and total profit. */
export const BotCardHeader = ({ bot, tags, total, isStamped = false, hasTips = false }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const status = useBotStatusText(bot, hasTips);
  return (
    <View style={style.header}>
      <IconCoinMarket target={botCoinOf(bot)} size={32} isLeverage={bot.isLeverage} />
      <View style={style.texts}>
        <View style={style.names}>
          <ShrinkingText style={style.name}>{botNameOf(bot)}</ShrinkingText>
          <Tags tags={tags} />
          {isStamped && !bot.isRunning && <TagView>{st('bot_card_ended')}</TagView>}
        </View>
        <Text style={style.status}>{status}</Text>
      </View>
      {total && <CardTotalProfit {...total} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  header: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  texts: { flex: 1, gap: 2 },
  names: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 4 },
  name: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  status: { ...font.label, color: t.secondary },
}));
