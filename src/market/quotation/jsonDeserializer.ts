import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { LogLevel } from '@/network/log/LogLevel';
import { isRecord } from '@/network/values';

export const QuotationSocketManagerTAG = 'quotation';

/** A push of the server: the name of the channel, and its data. */
export interface QuotationMessage {
  channel?: unknown;
  data?: unknown;
}

/** Parses a frame. Returns `undefined` for empty and invalid ones. */
export const jsonDeserializer = ({ data }: { data?: unknown }): QuotationMessage | undefined => {
  if (!data) return undefined;
  try {
    const message: unknown = JSON.parse(String(data));
    return isRecord(message) ? message : undefined;
  } catch {
    getTradeDependencyInstance().log(
      LogLevel.LEVEL_INFO,
      QuotationSocketManagerTAG,
      `${Date.now()} jsonDeserializer error: ${JSON.stringify(data)}`,
    );
    return undefined;
  }
};
