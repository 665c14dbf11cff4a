import { Text, View } from 'react-native';
import { getOrderLastingTimeShortVersion } from '@/base/texts/lastingTime';
import { type Translate, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Figure, Tag } from '@/bot/card/BotPresentation';
import { botData, isAwaitingTrigger, isClosing } from '@/bot/card/botState';
import { catalogueNameOf } from '@/bot/card/catalogueName';
import { textByDynamicId } from '@/bot/card/figureTexts';
import { isStartKnown, runningPeriodOf } from '@/bot/card/runningPeriod';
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
import { closedReasonOf } from '@/earn/dual/bot/closedReason';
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

/** `label` omits "Running for" before the duration, and `isRough` the minutes after the first day. */
const durationStyle = { label: '', isRough: true };

/** How long a bot has been running, or its current step while it is starting, stopping or paused. */
const runningTextsOf = (bot: ExchangeOrder, hasTips: boolean): string[] => {
  const step = stepText(bot);
  if (step) return [step];
  const isWaiting = isAwaitingTrigger(bot);
  // The tip below the header explains that the bot waits for its trigger price. A bot that is being closed no longer waits.
  if (isWaiting && (hasTips || isClosing(bot))) return [];
  if (!isWaiting && !isStartKnown(bot)) return [];
  const { startTime } = runningPeriodOf(bot);
  return [
    getOrderLastingTimeShortVersion({ isRunning: true, isWaiting, startTime, ...durationStyle }).trim(),
  ];
};

/** Why and when a bot has ended, and how long it had been running. */
const endTextsOf = (bot: ExchangeOrder, st: Translate): string[] => {
  const { closeTimestamp } = bot;
  if (!closeTimestamp) return [endReasonOf(bot)];
  const reasonAndDate = [endReasonOf(bot), DateUtils.dateFormatter(closeTimestamp, 'YEAR_DAY')];
  if (!isStartKnown(bot)) return reasonAndDate;
  const { startTime } = runningPeriodOf(bot);
  const duration = closeTimestamp - startTime;
  // Closed bots show minutes only if they ran for less than an hour: their page has the exact times.
  const endTime = duration < hour ? closeTimestamp : closeTimestamp - (duration % hour);
  const time = getOrderLastingTimeShortVersion({ isRunning: false, startTime, endTime, ...durationStyle });
  // Keeps numbers and units on one line.
  return [...reasonAndDate, st('bot_card_ran', { time: time.trim() }).replaceAll(' ', '\u00A0')];
};

/**
 * Second line of a bot card, such as "Futures grid · 3 d 4 h": the kind of the bot, and how long it has run or why it has ended.
 */
export const useBotStatusText = (bot: ExchangeOrder, hasTips = false): string => {
  const st = useStr();
  useMinuteTick();
  const leader = isFollow(bot) && toOptionalText(botData(bot).kol_nickname);
  const kind = [st(catalogueNameOf(bot)), leader && st('copy_list_by', { name: isolatedName(leader) })]
    .filter(Boolean)
    .join(' · ');
  return [kind, ...(bot.isRunning ? runningTextsOf(bot, hasTips) : endTextsOf(bot, st))].join(' · ');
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
