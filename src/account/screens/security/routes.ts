import type { AccountType } from '@/account/client/AccountType';
import type { FaqEntry } from './faq/securityQuestions';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Binds an address of this type, or unbinds the existing one. */
    AccountBindPage: { bindType: AccountType };
    /** `kyc2From`: the page that requires the settings, for analytics. Defaults to "withdraw". */
    SecurityActivation: { kyc2From?: string } | undefined;
    /** `routerName` is the page's title. */
    FAQDetailsPage: { routerName: string; subQuestions: FaqEntry[] };
  }
}
