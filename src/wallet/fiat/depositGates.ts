import { type BankChannel, BankInfoStatus, PaymentCompany } from './bankTransfers';

interface Depositor {
  /** Has shown who they are, as far as transfers ask for it. */
  isVerified: boolean;
  hasEmail: boolean;
  channel: BankChannel | undefined;
  /** What has come of the facts that some banks want to know; nothing while that is not known. */
  status: string | undefined;
}

export type Gate =
  | 'identity'
  | 'closed'
  | 'email'
  | 'unknown'
  | 'addressMissing'
  | 'addressPending'
  | 'addressRejected'
  | 'applicationPending'
  | 'open';

/** Two companies ask for no facts about the user. */
const asksNothing = PaymentCompany.BetcatPay;
const asksEmail = PaymentCompany.AlchemyPay;

const gateOfStatus: Partial<Record<string, Gate>> = {
  [BankInfoStatus.ADDRESS_INIT]: 'addressMissing',
  [BankInfoStatus.ADDRESS_PENDING]: 'addressPending',
  [BankInfoStatus.ADDRESS_REJECT]: 'addressRejected',
  [BankInfoStatus.PENDING]: 'applicationPending',
};

/** What stands between a user and a bank transfer: the first thing that does. */
export const gateOf = ({ isVerified, hasEmail, channel, status }: Depositor): Gate => {
  if (!isVerified) return 'identity';
  if (!channel?.isAvailable) return 'closed';
  if (channel.company === asksNothing) return 'open';
  if (!hasEmail) return 'email';
  if (channel.company === asksEmail) return 'open';
  if (status === undefined) return 'unknown';
  return gateOfStatus[status] ?? 'open';
};
