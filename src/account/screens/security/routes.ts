import type { AccountType } from '@/account/client/AccountType';
import type { FaqEntry } from './faq/securityQuestions';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Binds an address of this kind, or unbinds the one that there is. */
    AccountBindPage: { bindType: AccountType };
    /** `kyc2From` tells the reports what the user wants the security for; "withdraw" when left out. */
    SecurityActivation: { kyc2From?: string } | undefined;
    /** Answers to the questions of one subject, whose name is the page's title. */
    FAQDetailsPage: { routerName: string; subQuestions: FaqEntry[] };
  }
}
