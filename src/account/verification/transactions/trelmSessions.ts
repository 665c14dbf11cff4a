/*
 * Three sessions for on-chain wallet operations, which differ only in the action that their
 * constructor hands to `BaseTrelmSession`. Callers pass just the `SessionParams`, and everything
 * after construction is inherited, so the action is what tells these operations apart.
 */
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import { BaseTrelmSession } from './BaseTrelmSession';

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
