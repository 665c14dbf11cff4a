import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { DwCoinAlertView } from '@/wallet/views/DwCoinAlertView';
import { getCurrencyDisplayName } from '@/wallet/withdrawal/amount';
import { feeOf, receivedOf } from '@/wallet/withdrawal/fee';
import { ImitationWarning } from './ImitationWarning';
import { WithdrawalConfirmation } from './WithdrawalConfirmation';

interface Props {
  coin: ChainCoin;
  address: string;
  memo?: string;
  /** Includes the fee, which is deducted from it. */
  withdrawAmount: string;
  /** Exchange and name of the receiver, if the travel rule requires them. */
  beneficiaryExchange?: string;
  beneficiaryEnName?: string;
  beneficiaryLocalName?: string;
  /** The withdrawal will be delayed, as the exchange has to refill its wallet first. */
  isShortage: boolean;
  onOk: () => void;
  onCancel: () => void;
}

/** Confirmation of a withdrawal to an address. */
export const ConfirmSheet = (props: Props) => {
  const { coin, address, memo, withdrawAmount, isShortage, onOk, onCancel } = props;
  const st = useStr();
  const num = useNum();
  const name = getCurrencyDisplayName(coin);
  const fee = feeOf(coin);
  const received = receivedOf(withdrawAmount, fee);
  return (
    <WithdrawalConfirmation
      title={st('withdraw_confirm_title')}
      coin={{ id: coin.coinName, name }}
      amount={withdrawAmount}
      details={[
        { title: st('withdraw_address'), value: address },
        { title: st('withdraw_memo'), value: memo },
        { title: st('deposit_network'), value: coin.protocolDisplay },
        { title: st('withdraw_confirm_exchange'), value: props.beneficiaryExchange },
        { title: st('withdraw_confirm_name'), value: props.beneficiaryEnName },
        { title: st('withdraw_confirm_local_name'), value: props.beneficiaryLocalName },
        { title: st('withdraw_fee'), value: num(fee, { coin: name }) },
        {
          title: st('withdraw_received'),
          value: num(received, { coin: name }),
        },
      ]}
      warning={
        <>
          <ImitationWarning address={address} />
          {isShortage && <DwCoinAlertView tipText={st('withdraw_confirm_shortage')} />}
        </>
      }
      note={st('withdraw_confirm_text')}
      // `of` formats the amount like `coin`, but leaves out the coin's name, which the text adds.
      confirmText={st('withdraw_submit', { amount: num(withdrawAmount, { of: name }), coin: name })}
      onOk={onOk}
      onCancel={onCancel}
    />
  );
};
