import type { Translate } from '@/base/texts/translate';
import { readFailure } from './accountFailure';
import { parseErrorTips } from './parseErrorTips';

/** A failed question to the account service, for pages that say why: in the user's words, with the code for support. */
export const toldFailure = (translate: Translate, failure: unknown) =>
  failure ? { code: readFailure(failure).code, message: parseErrorTips(translate, failure) } : undefined;
