/*
 * Lists the lasting facts about a bot at the end of its page, followed by its fees and links. Rows
 * whose value is unknown are left out. Ended bots show when and why they ended, while running ones
 * can show a tested return and link to a report for stuck orders. For copies, `useCopiedBotName`
 * combines the bot's own data with the published bot, which it requests.
 */
import Copy from 'lucide-react-native/icons/copy';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { botData } from '@/bot/card/botState';
import { catalogueNameOf } from '@/bot/card/catalogueName';
import { endReason } from '@/bot/detail/endReason';
import { useGridBackTesting } from '@/bot/detail/useGridBackTesting';
import { publishedBot } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { showAbout } from '@/bot/screens/create/about/showAbout';
import { kindOfOrder } from '@/bot/screens/create/botKinds';
import { isolatedName } from '@/community/people/isolatedName';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LinkRow } from '@/component/row/LinkRow';
import { ParamsList } from '@/component/row/ParamsList';
import { copyText } from '@/component/toast/copyText';
import { toOptionalText } from '@/network/answer/fields';
import { DateUtils } from '@/network/date/DateUtils';
import { useQuery } from '@/network/query/useQuery';
import { FeeRow } from './FeeRow';

/**
 * Used for both the start and the end, so that the two rows can be compared.
 */
const timeText = (time: number) => DateUtils.dateFormatter(time, 'YEAR_MINUTE');

/** Name and leader of the bot that a copy follows. Undefined if the bot isn't a copy. */
const useCopiedBotName = (bot: ExchangeOrder): string | undefined => {
  const st = useStr();
  // Bots that copy nothing may have no `copyFrom`. The empty id only fills the query, which stays
  // disabled for them.
  const { copyFrom: id = '', orderType: type } = bot;
  const isCopy = isFollow(bot);
  const isActive = usePageActive();
  // Waits until the page is active, so a page in the background requests nothing.
  const { data } = useQuery({ ...publishedBot({ id, type }), enabled: isCopy && isActive });
  // Has to follow all hooks, as React requires the same hooks in the same order at each rendering.
  if (!isCopy) return undefined;
  // Part of the bot's own record, so the leader can be named before the published bot has loaded,
  // or if that fails.
  const nickname = toOptionalText(botData(bot).kol_nickname);
  // Other users have chosen these names. `isolatedName` keeps their text direction from affecting the other words. `data.leader` is
  // already converted.
  const leaderName = nickname ? isolatedName(nickname) : data?.leader;
  // Stays undefined until the request has succeeded.
  const botName = data?.name && isolatedName(data.name);
  // Leaves out whichever part is missing: with only a leader, the text is just the "by" part. If
  // both are missing, the result is an empty string rather than undefined, so callers have to test
  // whether it is empty, too.
  return [botName, leaderName && st('copy_list_by', { name: leaderName })].filter(Boolean).join(' ');
};

/** Kind, times and id of a bot. Support asks for the id. */
export const AboutBot = ({ bot }: { bot: ExchangeOrder }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { id, timestamp, closeTimestamp, isRunning } = bot;
  // Can be missing for a bot, which then gets no link to an explanation of its kind.
  const kind = kindOfOrder(bot);
  // A running bot has no reason to show, so its row is skipped.
  const reason = isRunning ? undefined : endReason(bot);
  const copy = () => copyText(id);
  // Changes once the published bot has loaded. The row then appears or gains the bot's name.
  const copiedBot = useCopiedBotName(bot);
  const num = useNum();
  // The yearly return that the settings would have had in the past. The empty type skips the request for ended bots.
  const testedReturn = useGridBackTesting(id, isRunning ? bot.orderType : '');
  // Optional rows are spread from arrays that are empty if there is nothing to show. The tested
  // return is compared with undefined, as a return of 0 is a result and has to be shown. The
  // copied name is tested for being empty instead.
  return (
    <View style={style.about}>
      <Text style={style.title}>{st('bot_detail_about')}</Text>
      <View>
        <ParamsList
          data={[
            { title: st('word_type'), value: st(catalogueNameOf(bot)) },
            ...(copiedBot ? [{ title: st('copy_from'), value: copiedBot }] : []),
            { title: st('bot_detail_created'), value: timeText(timestamp) },
            ...(closeTimestamp && !isRunning
              ? [{ title: st('bot_detail_ended'), value: timeText(closeTimestamp) }]
              : []),
            ...(reason
              ? [
                  {
                    title: st('bot_detail_reason'),
                    value: reason.name,
                    explanation: reason.explanation || undefined,
                  },
                ]
              : []),
            ...(testedReturn === undefined
              ? []
              : [
                  {
                    title: st('grid_create_annualized'),
                    value: num(testedReturn, { style: 'percent', precision: 2 }),
                    explanation: st('grid_create_annualized_text'),
                  },
                ]),
            {
              title: st('word_number'),
              value: (
                <TouchableOpacity
                  hitSlop={10}
                  onPress={copy}
                  aria-label={`${st('bot_detail_copy_id')}: ${id}`}
                  style={style.id}
                >
                  <Text style={style.number}>{id}</Text>
                  <Copy size={14} color={secondary} />
                </TouchableOpacity>
              ),
            },
          ]}
        />
        <FeeRow bot={bot} />
        {kind && <LinkRow text={st('bot_detail_how')} onPress={() => showAbout(kind)} />}
        {isRunning && (
          <LinkRow
            text={st('grid_order_stuck_link')}
            onPress={() => {
              // The opened page reports the time since this call.
              startTiming();
              // Comes after the start of the timing, so that the measured span includes the
              // navigation itself.
              navigate('GridOrderStuckReportPage', { orderId: id });
            }}
          />
        )}
      </View>
    </View>
  );
};

/**
 * `flexShrink` lets a long id give way within its row, so that the copy icon beside it stays
 * visible. Digits of equal width keep the id easy to read and compare.
 */
const styles = createStyles((t) => ({
  about: { gap: 8 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  id: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  number: {
    flexShrink: 1,
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
