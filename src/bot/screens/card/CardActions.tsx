import Ellipsis from 'lucide-react-native/icons/ellipsis';
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { isClosing } from '@/bot/card/botState';
import { catalogueNameOf } from '@/bot/card/catalogueName';
import { botLockKey } from '@/bot/change/changeBot';
import { isBeyondOpeningLimit } from '@/bot/change/start/openingLimit';
import { refreshBots, useBotOrder } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { botActionsFor } from '@/bot/screens/change/actions/botActionsFor';
import { kindActions } from '@/bot/screens/change/actions/kindActions';
import { showBotActions } from '@/bot/screens/change/actions/showBotActions';
import { botNameOf } from '@/bot/views/botName';
import { useBusy, useIsRequestSent } from '@/change/busy';
import { actionLabel } from '@/component/button/actionLabel';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useInterval } from '@/component/hooks/timing';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { second } from '@/network/clock/spans';

const maxButtons = 2;
/** Actions for which the page of a bot has its own buttons. */
const pageActions = new Set(['leader', 'note']);

/**
 * State of a change by the user, which determines how the card shows its actions:
 *
 * - "preparing": checks or a confirmation after a tap. The actions are disabled.
 * - "sending": the request has no response yet. A progress text covers the actions.
 * - "closing": the bot is closing, which can take longer than the response. A progress text covers the actions.
 */
const useActivity = (
  id: string,
  bot: ExchangeOrder | undefined,
): 'none' | 'preparing' | 'sending' | 'closing' => {
  const isBusy = useBusy(botLockKey({ id }));
  const isRequestSent = useIsRequestSent(botLockKey({ id }));
  if (bot && isClosing(bot)) return 'closing';
  if (isRequestSent) return 'sending';
  return isBusy ? 'preparing' : 'none';
};

/**
 * Some services process a change long after their response. Returns true during that time, and refreshes the bots regularly. The
 * user can already start other changes, such as redeeming early.
 */
const useIsProcessing = (bot: ExchangeOrder | undefined): boolean => {
  const isProcessing = bot !== undefined && kindActions(bot.orderType)?.isBusy?.(bot) === true;
  const shouldRefresh = usePageActive() && isProcessing;
  useInterval(refreshBots, shouldRefresh ? 5 * second : undefined);
  return isProcessing;
};

const ProgressText = ({ text, isOverlay = false }: { text: string; isOverlay?: boolean }) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <View role="status" style={[style.row, style.progress, isOverlay && StyleSheet.absoluteFill]}>
      <LoadingRing size={20} color={secondary} />
      <Text style={style.progressText}>{text}</Text>
    </View>
  );
};

interface Props {
  id: string;
  /** The price is beyond the bot's opening limit, so the bot hasn't started yet. */
  isWaitingForPrice: boolean;
  isOnBotPage: boolean;
}

/** Renders when the available actions change, not with each price. */
const Actions = memo(({ id, isWaitingForPrice, isOnBotPage }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const bot = useBotOrder(id);
  const activity = useActivity(id, bot);
  const isDisabled = activity !== 'none';
  const isCovered = activity === 'sending' || activity === 'closing';
  const isProcessing = useIsProcessing(bot);
  const actions = (bot ? botActionsFor(bot, isWaitingForPrice) : []).filter(
    ({ key }) => !(isOnBotPage && pageActions.has(key)),
  );
  // While the service processes a change, a progress text takes the place of the buttons, and all actions are in the menu.
  const buttons = actions.slice(0, isProcessing ? 0 : maxButtons);
  const menu = actions.slice(buttons.length);
  if (!isCovered && !actions.length) return null;
  return (
    <View>
      {bot && actions.length > 0 && (
        // Invisible actions stay mounted, so that the keyboard focus returns to the pressed one.
        <View aria-hidden={isCovered} style={[style.row, isCovered && style.invisible]}>
          <View style={style.buttons}>
            {isProcessing && <ProgressText text={st('bot_card_working')} />}
            {buttons.map(({ key, title, run }) => (
              <TouchableOpacity
                key={key}
                aria-label={actionLabel(title, botNameOf(bot), st(catalogueNameOf(bot)))}
                disabled={isDisabled}
                hitSlop={6}
                onPress={() => run(bot)}
                style={style.button}
              >
                <Text style={style.text}>{title}</Text>
              </TouchableOpacity>
            ))}
          </View>
          {menu.length > 0 && (
            <TouchableOpacity
              disabled={isDisabled}
              hitSlop={6}
              aria-label={actionLabel(st('word_more'), botNameOf(bot), st(catalogueNameOf(bot)))}
              onPress={() => showBotActions(bot, menu)}
              style={style.more}
            >
              <Ellipsis size={20} color={accent} />
            </TouchableOpacity>
          )}
        </View>
      )}
      {isCovered && (
        <ProgressText
          text={st(activity === 'closing' ? 'bot_card_closing' : 'bot_card_working')}
          isOverlay={actions.length > 0}
        />
      )}
    </View>
  );
});

/**
 * Most important actions for the current state of a bot, and a menu with the others. Shows a progress text while a change is being
 * processed.
 */
export const CardActions = ({
  bot,
  isOnBotPage = false,
}: { bot: ExchangeOrder } & Partial<Pick<Props, 'isOnBotPage'>>) => (
  <Actions
    id={bot.id}
    isWaitingForPrice={isBeyondOpeningLimit(bot, gridOf(bot)?.latestPrice)}
    isOnBotPage={isOnBotPage}
  />
);

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 8 },
  // Equally wide, unless a text needs more. They wrap with large fonts.
  buttons: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 8, rowGap: 12 },
  button: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: '35%',
    minHeight: 32,
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: corner.control,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  text: { ...font.body, fontWeight: '600', textAlign: 'center', color: t.accent },
  more: {
    width: 44,
    minHeight: 32,
    borderRadius: corner.control,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  invisible: { opacity: 0 },
  progress: { minHeight: 32, alignItems: 'center', justifyContent: 'center' },
  progressText: { ...font.body, color: t.secondary },
}));
