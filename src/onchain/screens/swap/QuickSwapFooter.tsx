import { useNavigation } from '@react-navigation/native';
import Settings2 from 'lucide-react-native/icons/settings-2';
import { useState } from 'react';
import { View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { toast } from '@/component/toast/toast';
import { useQuery } from '@/network/query/useQuery';
import { getSessionNumber } from '@/network/user/userChange';
import { WalletParseErrorUtils } from '@/onchain/errors';
import { GAS_COIN } from '@/onchain/records/operations';
import type { WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { useOfferDeviceConfirmation } from '@/onchain/screens/gate/walletGate';
import { type QuickSwapSetting, saveQuickSetting, useQuickSetting } from '@/onchain/swap/quickSetting';
import { recommendedSlippage } from '@/onchain/swap/recommendedSlippage';
import { defaultSwapSettings, type SwapSettings } from '@/onchain/swap/settings';
import { eth } from '@/onchain/swap/useSwapTokens';
import { useBlockPollInterval } from '@/onchain/token/useBlockPollInterval';
import { withWalletSignIn } from '@/onchain/views/withWalletSignIn';
import { recallQuickSwap as runQuickSwap } from './quickSwap';

interface TradeOptions {
  /** Slippage limit and speed, which apply until the page closes. */
  settings: SwapSettings;
  /** Preset amounts for buying and selling, stored on this device. */
  quickSetting: QuickSwapSetting;
}

/**
 * Buys a token for a preset amount of ETH, or sells a preset share of the user's balance. A tap on a button leads directly to the
 * confirmation.
 */
export const QuickSwapFooter = ({ token }: { token: WalletToken }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const quickSetting = useQuickSetting();
  const [settings, setSettings] = useState<SwapSettings>(defaultSwapSettings);
  // Side of the trade that is being prepared, confirmed or sent.
  const [activeSide, setActiveSide] = useState<'buy' | 'sell'>();
  const enabled = useAccountInfoUserId() !== undefined;
  const { data: autoSlippage } = useQuery({
    ...recommendedSlippage({ in_token: eth, out_token: token }),
    enabled,
  });
  const { data: balance } = useQuery({
    ...WalletAccountService.getTokenBalanceInfo(token.token_address),
    enabled,
    // A bought token can be sold once its transaction is confirmed.
    refetchInterval: useBlockPollInterval(),
  });
  // Also true while the balance is unknown: `Number(undefined)` is `NaN`, not 0.
  const canSell = Number(balance) !== 0 && activeSide !== 'buy';

  const { isFocused } = useNavigation();
  // After enabling confirmations with this device, the user returns to this page.
  const offerDeviceConfirmation = useOfferDeviceConfirmation('WalletDegenDetailPage');
  const openSettings = (options: TradeOptions, onSaved?: (options: TradeOptions) => void) =>
    openLazySheet(() => import('./QuickSwapSettingSheet'), {
      ...options,
      autoSlippage,
      onConfirmPress: (nextSettings: SwapSettings, nextQuickSetting: QuickSwapSetting) => {
        setSettings(nextSettings);
        saveQuickSetting(nextQuickSetting);
        onSaved?.({ settings: nextSettings, quickSetting: nextQuickSetting });
      },
    });
  const runTrade = async (side: 'buy' | 'sell', options: TradeOptions) => {
    const isBuy = side === 'buy';
    const [fromCoin, toCoin] = isBuy ? [eth, token] : [token, eth];
    setActiveSide(side);
    // The confirmation opens only if the user is still on this page, and signed in to the same account.
    const session = getSessionNumber();
    const isStillWaitingHere = () => isFocused() && session === getSessionNumber();
    // Offered by the confirmation. After saving, the trade starts again.
    const adjust = () => openSettings(options, (newOptions) => void runTrade(side, newOptions));
    try {
      await runQuickSwap({
        fromCoin,
        toCoin,
        isBuy,
        ...options,
        isStillWaiting: isStillWaitingHere,
        adjust,
      });
    } catch (error) {
      toast(WalletParseErrorUtils.getErrorMessage(error, $st), 4000);
    } finally {
      setActiveSide(undefined);
    }
  };
  const startTrade = (side: 'buy' | 'sell') =>
    withWalletSignIn(async () => {
      // Users who could enable confirmations with this device are asked for that instead, and tap again afterwards.
      if (!offerDeviceConfirmation()) await runTrade(side, { settings, quickSetting });
    });

  return (
    <View style={style.row}>
      <VButton
        type={VButtonType.primary}
        text={
          activeSide === 'buy'
            ? st('common_loading')
            : st('onchain_quick_buy', { amount: num(quickSetting.buyAmount), coin: GAS_COIN })
        }
        loading={activeSide === 'buy'}
        disabled={activeSide === 'sell'}
        onPress={startTrade('buy')}
        style={[style.button, activeSide !== 'sell' && style.buy]}
        textStyle={style.text}
      />
      <VButton
        type={VButtonType.primary}
        text={
          activeSide === 'sell'
            ? st('common_loading')
            : st('onchain_quick_sell', { share: num(quickSetting.sellPercent) })
        }
        loading={activeSide === 'sell'}
        disabled={!canSell}
        onPress={startTrade('sell')}
        style={[style.button, canSell && style.sell]}
        textStyle={style.text}
      />
      <TouchableOpacity
        aria-label={st('onchain_quick_settings')}
        onPress={() => openSettings({ settings, quickSetting })}
        style={style.settings}
      >
        <Settings2 size={20} color={accent} />
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  button: { flex: 1, minHeight: 44, borderRadius: 22, paddingHorizontal: 8 },
  buy: { backgroundColor: t.c_increase_1 },
  sell: { backgroundColor: t.c_decrease_1 },
  text: { fontSize: 14, fontWeight: '700' },
  settings: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
