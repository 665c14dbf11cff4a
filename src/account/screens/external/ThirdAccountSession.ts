import { AccountSession } from '@/account/verification/AccountSession';
import type { SessionParams } from '@/account/verification/SessionParams';
import type { ThirdAccountType } from '@/account/verification/vocabulary/ThirdAccountType';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { ProviderCredential } from './ProviderCredential';

/** `thirdAuth` only signs in, `thirdRegister` creates an account first, and `thirdBind` links an existing one first. */
export type ThirdAccountOperation = 'thirdAuth' | 'thirdRegister' | 'thirdBind';

export interface ExternalAccount {
  type: ThirdAccountType;
  credential: ProviderCredential;
}

/** Signs the user in with an external account, such as that of Google. */
export class ThirdAccountSession extends AccountSession {
  constructor(
    params: SessionParams,
    private readonly operation: ThirdAccountOperation,
  ) {
    super(params, operation === 'thirdRegister' ? VerifyCodeAction.register : VerifyCodeAction.login);
  }

  start({ type, credential }: ExternalAccount) {
    const { hmAccount, host, lang } = this.params;
    const request = { third_account_type: type, third_account_data: credential, host, lang };
    this.run(
      this.withRiskData((riskData) =>
        hmAccount[this.operation]({ ...request, ...riskData }, this.sessionHandler),
      ),
    );
  }
}
