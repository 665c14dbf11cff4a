/*
 * Loads the list of payment methods and shows a link to bank transfers when it contains `bank` or
 * `ach`.
 */
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { LinkButton } from '@/component/form/LinkButton';
import { useQuery } from '@/network/query/useQuery';
import { getMoneyConfig } from '@/wallet/cardPurchase/cardService';

/** Payment methods available in the app. */
export const useDepositMoneyConfig = () =>
  useQuery({ key: ['card', 'config'], queryFn: getMoneyConfig }).data ?? [];

/** Link to bank transfers, if they are available. */
export const BankTransferLink = () => {
  const st = useStr();
  const methods = useDepositMoneyConfig();
  // Without data, during loading or after a failure, the list is empty, so the link stays hidden
  // until the methods arrive.
  if (!methods.some((type) => type === 'bank' || type === 'ach')) return null;
  return (
    <LinkButton text={st('quick_buy_crypto_by_bank')} isSubtle onPress={() => navigate('BankTransferPage')} />
  );
};
