import { isCloseRequested } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';
import { DCAutoPrepareState } from './stateFields';

/** Whether the server is still processing a close. That takes some seconds, and the server doesn't push its end. */
export const isCloseProcessing = (bot: DualAutoBotOrder): boolean =>
  isCloseRequested(bot) && (bot.prepare_state ?? DCAutoPrepareState.none) !== DCAutoPrepareState.none;

/**
 * Whether a pending close can be cancelled now. Unlike `isCloseRequested`, this is false while the server is still processing the
 * close, and after the payout of the last round, when `current_invest` or its end is missing.
 */
export const canResume = (bot: DualAutoBotOrder): boolean =>
  isCloseRequested(bot) && !isCloseProcessing(bot) && Boolean(bot.current_invest?.expire_time);
