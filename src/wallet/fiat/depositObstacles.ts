import { type BankChannel, BankInfoStatus, PaymentCompany } from './bankTransfers';

interface Depositor {
  /** The identity is verified as far as bank transfers require. */
  isVerified: boolean;
  hasEmail: boolean;
  channel: BankChannel | undefined;
  /** Status of the user's address and application, which some banks check; `undefined` while loading, or if that fails. */
  status: string | undefined;
}

/** "closed": the bank transfer isn't offered to the user. "unknown": the status isn't loaded. "open": there is no obstacle. */
export type DepositObstacle =
  | 'identity'
  | 'closed'
  | 'email'
  | 'unknown'
  | 'addressMissing'
  | 'addressPending'
  | 'addressRejected'
  | 'applicationPending'
  | 'open';

/** This company requires only a verified identity. */
const noRequirements = PaymentCompany.BetcatPay;
/** This company also requires an email address, but doesn't check the user's address. */
const needsEmail = PaymentCompany.AlchemyPay;

/** Other statuses, such as `UN_APPLY`, are no obstacle. */
const obstacleByStatus: Partial<Record<string, DepositObstacle>> = {
  [BankInfoStatus.ADDRESS_INIT]: 'addressMissing',
  [BankInfoStatus.ADDRESS_PENDING]: 'addressPending',
  [BankInfoStatus.ADDRESS_REJECT]: 'addressRejected',
  [BankInfoStatus.PENDING]: 'applicationPending',
};

/** Returns the first obstacle to a bank transfer, or "open". */
export const depositObstacleOf = ({ isVerified, hasEmail, channel, status }: Depositor): DepositObstacle => {
  if (!isVerified) return 'identity';
  if (!channel?.isAvailable) return 'closed';
  if (channel.company === noRequirements) return 'open';
  if (!hasEmail) return 'email';
  if (channel.company === needsEmail) return 'open';
  if (status === undefined) return 'unknown';
  return obstacleByStatus[status] ?? 'open';
};
