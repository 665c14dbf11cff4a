import type { LucideIcon } from 'lucide-react-native';
import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import ArrowUpFromLine from 'lucide-react-native/icons/arrow-up-from-line';
import Copy from 'lucide-react-native/icons/copy';
import DoorOpen from 'lucide-react-native/icons/door-open';
import Info from 'lucide-react-native/icons/info';
import Play from 'lucide-react-native/icons/play';
import Power from 'lucide-react-native/icons/power';
import Share from 'lucide-react-native/icons/share-2';
import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import StickyNote from 'lucide-react-native/icons/sticky-note';
import UserRound from 'lucide-react-native/icons/user-round';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { SheetMenuItem } from '@/component/sheet/ActionsSheet';
import { toast } from '@/component/toast/toast';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { type BotAction, botActionsOf } from '@/earn/dual/bot/botActions';
import { canResume } from '@/earn/dual/bot/canResume';
import { DCAutoStrategyState } from '@/earn/dual/bot/stateFields';

interface MenuEntry {
  title: PlainMessageId;
  icon: LucideIcon;
  /** Can't be undone. The menu shows these entries in red at the end. */
  isFinal?: true;
}
const menuEntries: Readonly<Record<BotAction, MenuEntry>> = {
  again: { title: 'bot_again', icon: Copy },
  resume: { title: 'grid_detail_recover', icon: Play },
  addPosition: { title: 'dual_bot_add', icon: ArrowDownToLine },
  reducePosition: { title: 'dual_bot_take_out', icon: ArrowUpFromLine },
  adjustParam: { title: 'dual_bot_adjust', icon: SlidersHorizontal },
  // Ends the bot after its current investment.
  close: { title: 'dual_bot_end', icon: Power, isFinal: true },
  about: { title: 'dual_bot_about_it', icon: Info },
  leader: { title: 'copy_leader', icon: UserRound },
  modifyNote: { title: 'word_note', icon: StickyNote },
  // Ends the current investment early.
  redeem: { title: 'dual_leave', icon: DoorOpen, isFinal: true },
  share: { title: 'common_share', icon: Share },
};

/** Actions that are possible in any state. */
const alwaysAvailable = ['share', 'about'] as const;

/** All actions of a bot in its current state. Their code is loaded at the first tap. */
export const dualBotMenu = (bot: DualAutoBotOrder): SheetMenuItem[] => {
  const isOver = bot.strategy_state === DCAutoStrategyState.closed;
  const actions: BotAction[] = [
    // Bots whose strategy this version doesn't support can't be created again.
    ...(isOver && bot.sub_order_type !== 'unknown' ? ['again' as const] : []),
    ...(canResume(bot) ? ['resume' as const] : []),
    ...botActionsOf(bot),
    ...alwaysAvailable,
    ...(bot.copy_from && !isOver ? ['leader' as const] : []),
  ];
  return actions.map((action) => {
    const { title, ...appearance } = menuEntries[action];
    return {
      key: action,
      title: $st(title),
      ...appearance,
      run: () =>
        void import('@/earn/screens/dual/bot/startBotAction').then(
          ({ startBotAction }) => startBotAction(bot, action),
          () => toast($st('view_failed')),
        ),
    };
  });
};
