import { isRecord } from '@/network/values';
import { localizedErrorText } from './ErrorManager';

/** Text for the code of a trade error. Undefined for unknown codes. */
export const parseTradeError = (error: unknown, t: (id: string) => string): string | undefined => {
  const id = `trade_error_code_${String(isRecord(error) ? error.code : undefined)}`;
  const text = t(id);
  return text === id ? localizedErrorText(error) : text;
};
