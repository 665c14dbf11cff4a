/*
 * Uses the same `bizParams` to start the verification and to send the withdrawal, so both describe
 * one action.
 */
import { AccountService } from '../../client/AccountService';
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import { BaseWithdrawSession } from './BaseWithdrawSession';

/** Takes coins out of the exchange. */
export class WithdrawSession extends BaseWithdrawSession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.withdraw);
  }

  start(bizParams: Record<string, unknown>, deviceInfo?: unknown) {
    // `txn_id` comes after the spread, so it replaces a field of that name in `bizParams`.
    this.startSession(bizParams, deviceInfo, ({ txn_id }) =>
      AccountService.withdraw({ ...bizParams, txn_id }),
    );
  }
}
