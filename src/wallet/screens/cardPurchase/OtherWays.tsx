import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { LinkButton } from '@/component/form/LinkButton';
import { useQuery } from '@/network/query/useQuery';
import { getMoneyConfig } from '@/wallet/cardPurchase/cardService';

/** The ways to pay that the app offers. */
export const useDepositMoneyConfig = () =>
  useQuery({ key: ['card', 'config'], ask: getMoneyConfig }).data ?? [];

/** Leads to bank transfers, where there are any. */
export const OtherWays = () => {
  const st = useStr();
  const ways = useDepositMoneyConfig();
  if (!ways.some((type) => type === 'bank' || type === 'ach')) return null;
  return (
    <LinkButton text={st('quick_buy_crypto_by_bank')} isQuiet onPress={() => navigate('BankTransferPage')} />
  );
};
