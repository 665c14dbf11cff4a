import { isRestartable } from './autoState';
import { DCAutoPrepareState, type DualAutoBotOrder } from './autoTerms';

/** Whether the server still notes down that a bot is to end: that takes some seconds, of which it tells nothing by itself. */
export const isEndBeingNoted = (bot: DualAutoBotOrder): boolean =>
  isRestartable(bot) && (bot.prepare_state ?? DCAutoPrepareState.none) !== DCAutoPrepareState.none;

/** Whether a bot that is to end can be told to go on. */
export const canResume = (bot: DualAutoBotOrder): boolean =>
  isRestartable(bot) && !isEndBeingNoted(bot) && bot.current_invest !== undefined;
