import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { ChainSheet } from '@/wallet/views/ChainSheet';
import { feeOf } from '@/wallet/withdrawal/fee';

interface Props {
  /** One record of the coin for each of its chains. */
  chains: ChainCoin[];
  /** `currency` of the selected chain, such as "USDT_TRC20". */
  chosen: string;
  /**
   * For a transfer to another user of the app. It is free and can use any open network, so the user only selects one if the current
   * one is closed.
   */
  isInternal?: boolean;
  onChoose: (currency: string) => void;
}

const ChainChoice = ({ isInternal = false, ...props }: Props) => {
  const st = useStr();
  const num = useNum();
  return (
    <ChainSheet
      {...props}
      title={st('deposit_network')}
      text={isInternal ? undefined : st('withdraw_network_text')}
      isOpen={({ withdraw_enabled }) => withdraw_enabled}
      noteOf={(chain) => {
        const { withdraw_enabled, display_name: coin } = chain;
        return withdraw_enabled
          ? st('withdraw_network_fee', { fee: num(feeOf(chain, isInternal), { of: coin }), coin })
          : st('withdraw_network_closed');
      }}
    />
  );
};

/** Selects the network for a withdrawal, with the fee of each. */
export const chooseChain = (props: Props) => appSheet.push({ content: <ChainChoice {...props} /> });
