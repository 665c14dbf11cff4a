import { from, map, of, type Observable, switchMap } from 'rxjs';
import { AccountService } from '@/account/client/AccountService';
import type { SessionParams } from '@/account/verification/SessionParams';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { TransactionSession } from './TransactionSession';
import type { VerifyTransaction } from './VerifyTransaction';

// Actions that the server only accepts after a verification. All move funds, except the change of the anti-phishing code at the
// end of this file.

/** Verifies an action that moves funds. */
export abstract class BaseWithdrawSession<Result = unknown> extends TransactionSession<Result> {
  protected startSession(
    /** Parameters of the action. The server selects the steps by them. */
    bizParams: unknown,
    /** Shown in the server's security emails. */
    deviceInfo: unknown,
    /** Sends the action, after all steps. */
    finalAction: (transaction: VerifyTransaction) => Observable<Result>,
    /** Steps with several options use the face check if there is one. */
    prefersFaceCheck = false,
  ) {
    this.run(
      this.openTransaction(bizParams, deviceInfo).pipe(
        switchMap((transaction) =>
          this.runRequiredSteps(transaction, () => finalAction(transaction), prefersFaceCheck),
        ),
      ),
    );
  }
}

/** Withdraws coins from the exchange. The app uses a subclass in `withdrawal.ts`, which lets `change` send the request. */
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

/** Verifies a red packet, but doesn't send it. Emits the transaction, whose id the caller sends with the red packet. */
export class SendRedPacketSession extends BaseWithdrawSession<VerifyTransaction> {
  constructor(params: SessionParams<VerifyTransaction>) {
    super(params, VerifyCodeAction.gift_box_send);
  }

  start(bizParams: Record<string, unknown>, deviceInfo?: unknown) {
    this.startSession(bizParams, deviceInfo, of);
  }
}

/**
 * Verifies an order that the server rejected without verification. Emits the transaction, whose id the caller sends with the retry.
 */
export class CreateOrderSession extends BaseWithdrawSession<VerifyTransaction> {
  constructor(params: SessionParams<VerifyTransaction>) {
    super(params, VerifyCodeAction.create_order);
  }

  start(bizParams: Record<string, unknown>, deviceInfo?: unknown) {
    this.startSession(bizParams, deviceInfo, of);
  }
}

/** Verifies an operation of the on-chain wallet ("Trelm"). `finalAction` sends it with the transaction's id. */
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

/** Verifies a change of the anti-phishing code. "Pushing" is a misspelling of "Phishing". */
export abstract class BaseAntiPushingSession<Result = unknown> extends TransactionSession<Result> {
  protected startSession(
    request: Record<string, unknown>,
    finalAction: (transaction: VerifyTransaction) => Observable<Result>,
  ) {
    this.run(
      this.openTransaction(request).pipe(
        switchMap((transaction) => this.runRequiredSteps(transaction, () => finalAction(transaction))),
      ),
    );
  }
}

/** Sets the anti-phishing code, which genuine emails of the exchange contain. */
export class AntiPhishingSession extends BaseAntiPushingSession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.set_anti_phishing_code);
  }

  start(request: { code: string }) {
    const { hmAccount } = this.params;
    this.startSession(request, ({ txn_id }) =>
      this.runChange(
        from(hmAccount.setAntiPhishingCode({ txn_id, code: request.code }, this.sessionHandler)),
        // After a lost response, emits whether the code was saved.
        () => AccountService.getAntiPhishing().pipe(map(({ data }) => data === request.code)),
      ),
    );
  }
}
