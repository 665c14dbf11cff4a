import type { Translate } from '@/base/texts/translate';
import { readFailure } from './accountFailure';
import { parseErrorTips } from './parseErrorTips';

/** Describes a failed account query for users, with the error code for support. */
export const describeFailure = (translate: Translate, failure: unknown) =>
  failure ? { code: readFailure(failure).code, message: parseErrorTips(translate, failure) } : undefined;
