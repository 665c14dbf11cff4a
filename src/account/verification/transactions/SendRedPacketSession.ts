import { of } from 'rxjs';
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import { BaseWithdrawSession } from './BaseWithdrawSession';
import type { VerifyTransaction } from './VerifyTransaction';

/** Confirms a red packet. Its result is the passed transaction, whose id the sender sends along. */
export class SendRedPacketSession extends BaseWithdrawSession<VerifyTransaction> {
  constructor(params: SessionParams<VerifyTransaction>) {
    super(params, VerifyCodeAction.gift_box_send);
  }

  start(bizParams: Record<string, unknown>, deviceInfo?: unknown) {
    this.startSession(bizParams, deviceInfo, of);
  }
}
