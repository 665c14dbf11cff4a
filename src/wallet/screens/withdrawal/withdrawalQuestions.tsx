import { useStr } from '@/base/texts/translate';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { avatarOrDefault } from '@/network/host/avatarAddress';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import {
  type BeneficiaryDetails,
  TravelRuleBeneficiarySheet,
} from '@/wallet/views/travelRule/TravelRuleBeneficiarySheet';
import { getCurrencyDisplayName } from '@/wallet/withdrawal/amount';
import type { Withdrawal } from '@/wallet/withdrawal/withdrawal';
import { ConfirmSheet } from './ConfirmSheet';
import { InnerWithdrawReconfirm } from './InnerWithdrawReconfirm';

/** Whether the chain uses memos. Few receivers need none, so the user can still continue without one. */
export const checkWithdrawNeedMemo = (coin: ChainCoin): boolean => coin.withdraw_memo === true;
/** The exchange has too little of the coin at present, so withdrawals are delayed. */
const isShortage = (coin: ChainCoin): boolean => coin.noReserve;

interface SheetProps {
  onClose: () => void;
  onConfirm: () => void;
}

const CheckMemoSheet = ({ onClose, onConfirm }: SheetProps) => {
  const st = useStr();
  return (
    <SheetContentWrap
      title={st('withdraw_memo_missing_title')}
      content={st('withdraw_memo_missing_text')}
      cancelButton={st('button_cancel')}
      onCancel={onClose}
      confirmButton={st('withdraw_memo_missing_go_on')}
      onConfirm={onConfirm}
    />
  );
};

const CheckChainSheet = ({ chain, onClose, onConfirm }: SheetProps & { chain: string }) => {
  const st = useStr();
  return (
    <SheetContentWrap
      title={st('balance_tip_title')}
      content={st('withdraw_chain_warning_desc', { chain })}
      cancelButton={st('button_cancel')}
      onCancel={onClose}
      confirmButton={st('button_confirm')}
      onConfirm={onConfirm}
    />
  );
};

// Closing one of these sheets stops the withdrawal.

/** Asks for the beneficiary: the receiver's name and exchange, which the travel rule requires. */
export const askBeneficiary = ({ coin, address }: Withdrawal) =>
  showQuestion<BeneficiaryDetails>(presentInSheet(), ({ answer, close }) => (
    <TravelRuleBeneficiarySheet code={coin.currency} address={address} onConfirm={answer} onClose={close} />
  ));

/** Asks whether to continue without a memo, see `checkWithdrawNeedMemo`. */
export const checkMemo = () =>
  showQuestion<true>(presentInSheet(), ({ answerWith, close }) => (
    <CheckMemoSheet onClose={close} onConfirm={answerWith(true)} />
  ));

/** Warns that coins can be lost if the receiver doesn't accept them on this chain. */
export const checkChain = (chain: string) =>
  showQuestion<true>(presentInSheet(), ({ answerWith, close }) => (
    <CheckChainSheet chain={chain} onClose={close} onConfirm={answerWith(true)} />
  ));

/** Shows the whole withdrawal for confirmation. Only internal transfers, to another user of the exchange, have a `receiver`. */
export const confirm = ({ coin, address, memo, amount, receiver, beneficiary, exchange }: Withdrawal) =>
  receiver
    ? showQuestion<true>(presentInSheet(), ({ answerWith, close }) => (
        <InnerWithdrawReconfirm
          account={{
            avatar: avatarOrDefault(receiver.head_path),
            uid: receiver.uid,
            name: receiver.nickname,
          }}
          coin={{ id: coin.coinName, name: getCurrencyDisplayName(coin), amount }}
          onOk={answerWith(true)}
          onCancel={close}
        />
      ))
    : showQuestion<true>(presentInSheet(), ({ answerWith, close }) => (
        <ConfirmSheet
          coin={coin}
          address={address}
          memo={memo}
          withdrawAmount={amount}
          beneficiaryExchange={exchange?.vasp_name}
          beneficiaryEnName={beneficiary?.target_name_en}
          beneficiaryLocalName={beneficiary?.target_name_local}
          isShortage={isShortage(coin)}
          onOk={answerWith(true)}
          onCancel={close}
        />
      ));
