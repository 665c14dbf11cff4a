import { ErrorGenerate } from '@/network/request/errors';
import { isRecord } from '@/network/values';
import { readStepData, type StepData } from '../StepRequest';

export interface VerifyItem {
  step: number;
  items: { verify_type: string }[];
}

/** What a user must pass before the servers take an action: kinds of proof, in steps. */
export interface VerifyTransaction extends StepData {
  /** Proves to the action's request that the user has passed. */
  txn_id: string;
  verify_items: VerifyItem[];
}

const readItem = (entry: Record<string, unknown>): VerifyItem => ({
  step: typeof entry.step === 'number' ? entry.step : Number.NaN,
  items: (Array.isArray(entry.items) ? entry.items : [])
    .filter(isRecord)
    .map((item) => ({ ...item, verify_type: String(item.verify_type) })),
});

export const readTransaction = (reply: unknown): VerifyTransaction => {
  const data = readStepData(reply);
  if (typeof data.txn_id !== 'string' || !data.txn_id)
    throw ErrorGenerate.generateError(-1, 'The verification has no transaction id');
  const entries = Array.isArray(data.verify_items) ? data.verify_items : [];
  return { ...data, txn_id: data.txn_id, verify_items: entries.filter(isRecord).map(readItem) };
};
