import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { LogLevel } from '@/network/log/LogLevel';
import { isRecord } from '@/network/values';

export const QuotationSocketManagerTAG = 'quotation';

/** What a server pushes: a channel by its name on the wire, and the channel's data. */
export interface QuotationMessage {
  channel?: unknown;
  data?: unknown;
}

/** Reads a frame; nothing for an empty or a broken one. */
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
