import { isRestartable } from './autoState';
import { DCAutoPrepareState, type DualAutoBotOrder } from './autoTerms';

/** Whether a bot that is to end can be told to go on: not while the server still notes that down. */
export const canResume = (bot: DualAutoBotOrder): boolean =>
  isRestartable(bot) &&
  (bot.prepare_state ?? DCAutoPrepareState.none) === DCAutoPrepareState.none &&
  bot.current_invest !== undefined;
