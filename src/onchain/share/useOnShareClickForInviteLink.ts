import { useStr } from '@/base/texts/translate';
import type { Trader } from '@/onchain/records/traders';
import { publicNameOf } from './publicNameOf';
import { type ShareDetailFromScene, shareWallet, walletLink } from './shareWallet';
import { useProfitText } from './useProfitText';

/** Returns a function that shares a link to a wallet's profile. Like all shared links, it contains the user's referral code. */
export const useOnShareClickForInviteLink = (scene: ShareDetailFromScene) => {
  const st = useStr();
  const profitText = useProfitText();
  return (wallet: Trader) => {
    const { wallet_address, pnl_usd, pnl_percent } = wallet;
    const name = publicNameOf(wallet_address, wallet);
    const profit = profitText(pnl_usd, pnl_percent);
    return shareWallet({
      scene,
      title: profit
        ? st('trade_wallet_user_wallet_share_link_title', { name, profit })
        : st('trade_wallet_user_wallet_share_link_title_no_profit', { name }),
      link: walletLink('WalletUserMainPage', { wallet_address }),
    });
  };
};
