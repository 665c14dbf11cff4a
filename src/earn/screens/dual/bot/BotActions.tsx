/*
 * Turns the menu of a bot into a row of buttons, with an ellipsis if they don't all fit. Buttons
 * and menu use the same filtered list, so an action has the same title and effect in both places.
 */
import Ellipsis from 'lucide-react-native/icons/ellipsis';
import { View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { actionLabel } from '@/component/button/actionLabel';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { showActions } from '@/component/sheet/showActions';
import { botLockKey } from '@/earn/dual/bot/autoState';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { dualBotMenu } from '@/earn/views/dualBotMenu';

/**
 * With three actions, two become buttons and the ellipsis opens a menu of all three. With two,
 * there is no ellipsis.
 */
const maxShown = 2;

/** Buttons for the first two actions of a bot, and for a menu with all of them. */
export const BotActions = ({ bot }: { bot: DualAutoBotOrder }) => {
  const { st, nameOf } = useDualTexts();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // The key contains the id of the bot, so that a change to one bot doesn't disable the buttons of
  // another.
  const isBusy = useBusy(botLockKey(bot.hm_order_id));
  // Used twice: as the title of the menu, and in the label of the ellipsis, which has no text of
  // its own.
  const name = st('dual_bot_title', { coin: nameOf(bot.base) });
  // The page shows a notice that the bot is about to end, which has its own button to keep it running.
  const actions = dualBotMenu(bot).filter(({ key }) => key !== 'resume');
  // The order of dualBotMenu decides which actions become buttons, so reordering it changes this
  // row too.
  return (
    <View style={style.row}>
      {actions.slice(0, maxShown).map(({ key, title, run }) => (
        <VButton key={key} text={title} disabled={isBusy} onPress={run} style={style.button} />
      ))}
      {actions.length > maxShown && (
        <TouchableOpacity
          aria-label={actionLabel(st('word_more'), name)}
          onPress={() => showActions(name, actions)}
          style={style.more}
        >
          <Ellipsis size={20} color={accent} />
        </TouchableOpacity>
      )}
    </View>
  );
};

/**
 * The buttons share the width equally beside the fixed 48 of the ellipsis, and a single one fills
 * the row.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 8 },
  button: { flex: 1 },
  more: {
    width: 48,
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
}));
