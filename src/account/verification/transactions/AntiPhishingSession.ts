import { from } from 'rxjs';
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import { BaseAntiPushingSession } from './BaseAntiPushingSession';

/** Sets the text by which the user knows real mail of the exchange. */
export class AntiPhishingSession extends BaseAntiPushingSession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.set_anti_phishing_code);
  }

  start(request: { code: string }) {
    const { hmAccount } = this.params;
    this.startSession(request, ({ txn_id }) =>
      from(hmAccount.setAntiPhishingCode({ txn_id, code: request.code }, this.sessionHandler)),
    );
  }
}
