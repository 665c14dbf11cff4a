import Ellipsis from 'lucide-react-native/icons/ellipsis';
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { gridOf } from '@/bot/card/faces/spotGrids';
import { kindNameOf } from '@/bot/card/kindName';
import { botLockKey } from '@/bot/change/changeBot';
import { isHeldBack } from '@/bot/change/start/quicken';
import { refreshBots, useBotOrder } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { actionsOf } from '@/bot/screens/change/actions/actionsOf';
import { kindActions } from '@/bot/screens/change/actions/kindActions';
import { showBotActions } from '@/bot/screens/change/actions/showBotActions';
import { nameOfBot } from '@/bot/views/botName';
import { useBusy, useSent } from '@/change/busy';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { whose } from '@/component/button/whose';
import { useInterval } from '@/component/hooks/timing';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { second } from '@/network/clock/spans';

const mostOnCard = 2;

/** Reads the bots anew until the service of one is done with its change. */
const useBusyService = (bot: ExchangeOrder | undefined): boolean => {
  const isBusy = bot !== undefined && kindActions(bot.orderType)?.isBusy?.(bot) === true;
  const isAsked = usePageActive() && isBusy;
  useInterval(refreshBots, isAsked ? 5 * second : undefined);
  return isBusy;
};

interface Props {
  id: string;
  /** The price keeps it from beginning. */
  isHeld: boolean;
}

/** Drawn again when something else can be done, and not at each new price. */
const Actions = memo(({ id, isHeld }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, secondary } = useTheme();
  const bot = useBotOrder(id);
  const isBusy = useBusy(botLockKey({ id }));
  const isSent = useSent(botLockKey({ id }));
  const isClosing = bot?.state === 'canceling';
  const isServiceBusy = useBusyService(bot);
  const isAtWork = isSent || isClosing;
  const actions = bot ? actionsOf(bot, isHeld) : [];
  if (!isAtWork && !actions.length) return null;
  return (
    <View>
      {bot && actions.length > 0 && (
        // Out of sight they keep their places: the keyboard comes back to the one that was pressed.
        <View aria-hidden={isAtWork} style={[style.row, isAtWork && style.unseen]}>
          <View style={style.first}>
            {isServiceBusy && (
              <View role="status" style={[style.row, style.busy]}>
                <LoadingRing size={20} color={secondary} />
                <Text style={style.busyText}>{st('bot_card_working')}</Text>
              </View>
            )}
            {/* What can be done all the while, such as leaving early, stands under "more". */}
            {actions.slice(0, isServiceBusy ? 0 : mostOnCard).map(({ key, title, run }) => (
              <TouchableOpacity
                key={key}
                aria-label={whose(title, nameOfBot(bot), st(kindNameOf(bot)))}
                disabled={isBusy || isClosing}
                hitSlop={6}
                onPress={() => run(bot)}
                style={style.button}
              >
                <Text style={style.text}>{title}</Text>
              </TouchableOpacity>
            ))}
          </View>
          <TouchableOpacity
            disabled={isBusy || isClosing}
            hitSlop={6}
            aria-label={whose(st('word_more'), nameOfBot(bot), st(kindNameOf(bot)))}
            onPress={() => showBotActions(bot)}
            style={style.more}
          >
            <Ellipsis size={20} color={accent} />
          </TouchableOpacity>
        </View>
      )}
      {isAtWork && (
        <View role="status" style={[style.row, style.busy, actions.length > 0 && StyleSheet.absoluteFill]}>
          <LoadingRing size={20} color={secondary} />
          <Text style={style.busyText}>{st(isClosing ? 'bot_card_closing' : 'bot_card_working')}</Text>
        </View>
      )}
    </View>
  );
});

/**
 * The first of what can be done to a bot as it stands at the latest price, and the way to the rest. While something is being
 * done, that is said instead.
 */
export const CardActions = ({ bot }: { bot: ExchangeOrder }) => (
  <Actions id={bot.id} isHeld={isHeldBack(bot, gridOf(bot)?.latestPrice)} />
);

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 8 },
  // Long words take the room that short ones leave; large ones stand below each other.
  first: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 8, rowGap: 12 },
  button: {
    flexGrow: 1,
    flexShrink: 1,
    minWidth: '35%',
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
    height: 32,
    borderRadius: corner.control,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  unseen: { opacity: 0 },
  busy: { minHeight: 32, alignItems: 'center', justifyContent: 'center' },
  busyText: { ...font.body, color: t.secondary },
}));
