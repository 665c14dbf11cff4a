import HandCoins from 'lucide-react-native/icons/hand-coins';
import Minus from 'lucide-react-native/icons/minus';
import MoveHorizontal from 'lucide-react-native/icons/move-horizontal';
import Pause from 'lucide-react-native/icons/pause';
import Play from 'lucide-react-native/icons/play';
import Plus from 'lucide-react-native/icons/plus';
import Shield from 'lucide-react-native/icons/shield';
import Target from 'lucide-react-native/icons/target';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import Wallet from 'lucide-react-native/icons/wallet';
import { $st } from '@/base/texts/translate';
import type { Action } from '@/bot/card/BotPresentation';

// Buttons for changing a bot that several kinds of bots share. `run` is called with the bot.

export type ActionHandler = Action['run'];
export type Actions = readonly Action[];

/** Adds to the investment. */
export const add = (run: ActionHandler): Action => ({
  key: 'add',
  title: $st('bot_money_add'),
  icon: Plus,
  run,
});
/** Withdraws a part of the investment. */
export const takeOut = (run: ActionHandler): Action => ({
  key: 'takeOut',
  title: $st('bot_money_take'),
  icon: Minus,
  run,
});
/** Withdraws the profit. */
export const payOut = (run: ActionHandler): Action => ({
  key: 'payOut',
  title: $st('redeem_grid_profit'),
  icon: HandCoins,
  run,
});
/** Changes the additional margin, which isn't part of the investment. */
export const margin = (run: ActionHandler): Action => ({
  key: 'margin',
  title: $st('margin_setting_title'),
  icon: Wallet,
  run,
});
/** Changes the price range. */
export const adjust = (run: ActionHandler): Action => ({
  key: 'adjust',
  title: $st('running_adjust_title'),
  icon: MoveHorizontal,
  run,
});
export const pause = (run: ActionHandler): Action => ({
  key: 'pause',
  title: $st('bot_pause'),
  icon: Pause,
  run,
});
export const resume = (run: ActionHandler): Action => ({
  key: 'resume',
  title: $st('running_resume_button'),
  icon: Play,
  run,
});
/** Changes the trigger price. */
export const trigger = (run: ActionHandler): Action => ({
  key: 'trigger',
  title: $st('word_trigger_price'),
  icon: Target,
  run,
});
export const stops = (onTakeProfit: ActionHandler, onStopLoss: ActionHandler): Actions => [
  { key: 'takeProfit', title: $st('word_take_profit'), icon: TrendingUp, run: onTakeProfit },
  { key: 'stopLoss', title: $st('running_stop_sl'), icon: Shield, run: onStopLoss },
];
