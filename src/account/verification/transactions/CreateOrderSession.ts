import { of } from 'rxjs';
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import { BaseWithdrawSession } from './BaseWithdrawSession';
import type { VerifyTransaction } from './VerifyTransaction';

/** Confirms an order that the server holds. Its result is the passed transaction, whose id the next order carries. */
export class CreateOrderSession extends BaseWithdrawSession<VerifyTransaction> {
  constructor(params: SessionParams<VerifyTransaction>) {
    super(params, VerifyCodeAction.create_order);
  }

  start(bizParams: Record<string, unknown>, deviceInfo?: unknown) {
    this.startSession(bizParams, deviceInfo, of);
  }
}
