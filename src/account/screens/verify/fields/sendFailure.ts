import { LOCK_ACCOUNT_STR, parseChanceError } from '@/account/errors/parseChanceError';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { cancelFromPage } from '@/account/screens/verify/session/codePage';
import { $st } from '@/base/texts/translate';
import { showExplanation } from '@/component/alert/showExplanation';

/**
 * Describes why a code wasn't sent. If the session has expired and there is a `cancel`, shows an alert instead and returns
 * undefined. Closing the alert calls `cancel` and closes the page.
 */
export const sendFailureText = (failure: unknown, cancel?: () => void): string | undefined => {
  const text = parseChanceError($st, failure);
  // For locked accounts, `parseChanceError` returns this marker instead of a text.
  if (text === LOCK_ACCOUNT_STR) return parseErrorTips($st, failure);
  if (text !== $st('account_session_timeout') || !cancel) return text;
  showExplanation({ title: $st('account_can_not_next_step'), content: text }, () => cancelFromPage(cancel));
  return undefined;
};
