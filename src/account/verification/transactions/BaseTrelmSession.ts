import { BaseWithdrawSession } from './BaseWithdrawSession';

/** Confirms an operation of the on-chain wallet, which the caller's action sends with the passed transaction's id. */
export abstract class BaseTrelmSession<Result = unknown> extends BaseWithdrawSession<Result> {
  start(...args: Parameters<BaseTrelmSession<Result>['startSession']>) {
    this.startSession(...args);
  }
}
