import type { Translate } from '@/base/texts/translate';
import type { AccountInfo } from '../../state/accountInfo';
import type { SignNavigation } from '../../state/signNavigation';

/** What the prompts for the identity check are shown with. */
export interface KycPrompt {
  str: Translate;
  navigation: SignNavigation | undefined;
  accountInfo: AccountInfo;
  locale: string;
}
