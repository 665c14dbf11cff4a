import { readStepData, type StepData } from '@/account/verification/StepRequest';
import { defineRecord, id, list, numberOrNaN, toOptionalId, toRecordList } from '@/network/answer/fields';
import { ErrorGenerate } from '@/network/request/errors';

/** Methods of a step. A step can have several entries, which `stepsOf` joins by their `step`. */
const readItem = defineRecord({ step: numberOrNaN(), items: list(defineRecord({ verify_type: id() })) });
export type VerifyItem = ReturnType<typeof readItem>;

/** Verification that the servers require before an action, as steps with one or more methods. */
export interface VerifyTransaction extends StepData {
  /** Sent with the action, to show that it was verified. */
  txn_id: string;
  verify_items: VerifyItem[];
}

export const readTransaction = (response: unknown): VerifyTransaction => {
  const data = readStepData(response);
  const txn_id = toOptionalId(data.txn_id);
  if (!txn_id) throw ErrorGenerate.generateError(-1, 'The verification has no transaction id');
  return { ...data, txn_id, verify_items: toRecordList(data.verify_items).map(readItem) };
};
