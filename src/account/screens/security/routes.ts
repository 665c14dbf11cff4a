import type { FaqEntry } from './faq/securityQuestions';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Answers to the questions of one subject, whose name is the page's title. */
    FAQDetailsPage: { routerName: string; subQuestions: FaqEntry[] };
  }
}
