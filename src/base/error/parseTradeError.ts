import { isRecord } from '@/network/values';
import { localizedErrorText } from './ErrorManager';

/**
 * Text for the code of a trade error, or else the app's general text for the error. Undefined if there is neither. `t` returns
 * the id if it has no text.
 */
export const parseTradeError = (error: unknown, t: (id: string) => string): string | undefined => {
  const id = `trade_error_code_${String(isRecord(error) ? error.code : undefined)}`;
  const text = t(id);
  return text === id ? localizedErrorText(error) : text;
};
