import { from, map, of, type Observable, switchMap } from 'rxjs';
import { AccountService } from '@/account/client/AccountService';
import type { SessionParams } from '@/account/verification/SessionParams';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { TransactionSession } from './TransactionSession';
import type { VerifyTransaction } from './VerifyTransaction';

/** Confirms an action that moves money. The server sees what the action is about before it says what to ask. */
export abstract class BaseWithdrawSession<Result = unknown> extends TransactionSession<Result> {
  protected startSession(
    bizParams: unknown,
    deviceInfo: unknown,
    finalAction: (reply: VerifyTransaction) => Observable<Result>,
    isFaceFirst = false,
  ) {
    this.run(
      this.openTransaction(bizParams, deviceInfo).pipe(
        switchMap((reply) => this.passSteps(reply, () => finalAction(reply), isFaceFirst)),
      ),
    );
  }
}

/** Takes coins out of the exchange. */
export class WithdrawSession extends BaseWithdrawSession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.withdraw);
  }

  start(bizParams: Record<string, unknown>, deviceInfo?: unknown) {
    this.startSession(bizParams, deviceInfo, ({ txn_id }) =>
      AccountService.withdraw({ ...bizParams, txn_id }),
    );
  }
}

/** Confirms a red packet. Its result is the passed transaction, whose id the sender sends along. */
export class SendRedPacketSession extends BaseWithdrawSession<VerifyTransaction> {
  constructor(params: SessionParams<VerifyTransaction>) {
    super(params, VerifyCodeAction.gift_box_send);
  }

  start(bizParams: Record<string, unknown>, deviceInfo?: unknown) {
    this.startSession(bizParams, deviceInfo, of);
  }
}

/** Confirms an order that the server holds. Its result is the passed transaction, whose id the next order carries. */
export class CreateOrderSession extends BaseWithdrawSession<VerifyTransaction> {
  constructor(params: SessionParams<VerifyTransaction>) {
    super(params, VerifyCodeAction.create_order);
  }

  start(bizParams: Record<string, unknown>, deviceInfo?: unknown) {
    this.startSession(bizParams, deviceInfo, of);
  }
}

/** Confirms an operation of the on-chain wallet, which the caller's action sends with the passed transaction's id. */
export abstract class BaseTrelmSession<Result = unknown> extends BaseWithdrawSession<Result> {
  start(...args: Parameters<BaseTrelmSession<Result>['startSession']>) {
    this.startSession(...args);
  }
}

export class TrelmTransferSession<Result = unknown> extends BaseTrelmSession<Result> {
  constructor(params: SessionParams<Result>) {
    super(params, VerifyCodeAction.trelm_transfer);
  }
}

/** Lets a contract spend a token. */
export class TrelmApproveSession<Result = unknown> extends BaseTrelmSession<Result> {
  constructor(params: SessionParams<Result>) {
    super(params, VerifyCodeAction.trelm_approve);
  }
}

export class TrelmSwapSession<Result = unknown> extends BaseTrelmSession<Result> {
  constructor(params: SessionParams<Result>) {
    super(params, VerifyCodeAction.trelm_swap);
  }
}

/** Confirms a change of what protects the user from forged mail. */
export abstract class BaseAntiPushingSession<Result = unknown> extends TransactionSession<Result> {
  protected startSession(
    request: Record<string, unknown>,
    finalAction: (reply: VerifyTransaction) => Observable<Result>,
  ) {
    this.run(
      this.openTransaction(request).pipe(
        switchMap((reply) => this.passSteps(reply, () => finalAction(reply))),
      ),
    );
  }
}

/** Sets the text by which the user knows real mail of the exchange. */
export class AntiPhishingSession extends BaseAntiPushingSession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.set_anti_phishing_code);
  }

  start(request: { code: string }) {
    const { hmAccount } = this.params;
    this.startSession(request, ({ txn_id }) =>
      this.settled(
        from(hmAccount.setAntiPhishingCode({ txn_id, code: request.code }, this.sessionHandler)),
        () => AccountService.getAntiPhishing().pipe(map(({ data }) => data === request.code)),
      ),
    );
  }
}
