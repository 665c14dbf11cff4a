import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import type { WalletCoin } from '@/wallet/terms';
import { ChainSheet } from '@/wallet/views/ChainSheet';

interface Props {
  /** One record of the coin for each of its chains. */
  chains: WalletCoin[];
  /** `currency` of the selected chain, such as "USDT_TRC20". */
  chosen: string;
  onChoose: (currency: string) => void;
}

const ChainChoice = (props: Props) => {
  const st = useStr();
  const num = useNum();
  return (
    <ChainSheet
      {...props}
      title={st('deposit_network')}
      text={st('withdraw_network_text')}
      isOpen={({ withdraw_enabled }) => withdraw_enabled}
      noteOf={({ withdraw_enabled, fee, display_name }) =>
        withdraw_enabled
          ? st('withdraw_network_fee', { fee: num(fee, { of: display_name }), coin: display_name })
          : st('withdraw_network_closed')
      }
    />
  );
};

/** Selects the network for a withdrawal, with the fee of each. */
export const chooseChain = (props: Props) => appSheet.push({ content: <ChainChoice {...props} /> });
