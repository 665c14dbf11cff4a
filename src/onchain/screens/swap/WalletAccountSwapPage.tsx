/*
 * Shows the form for swapping one wallet token for another, from choosing the pair to the last
 * sent swap. The tokens, the typed amount and the settings go into `useSwap`, whose result feeds
 * the hints, the details, the received amount and the button that sends. Nothing is computed back
 * from the received side: it is derived from the quote, and only the paid amount can be typed.
 * Since that amount is counted in the paid token, a handler that replaces this token must clear it
 * as well. An empty string means that there is no amount.
 */
import { type RouteProp, useRoute } from '@react-navigation/native';
import Settings2 from 'lucide-react-native/icons/settings-2';
import { useState } from 'react';
import { View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageFocused } from '@/base/activity/usePageActive';
import type { StackParams } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FormScope, useChoice } from '@/component/form/FormScope';
import { DraftScope } from '@/component/form/useFieldDraft';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { FormScroll } from '@/component/page/FormScroll';
import { PageHeader } from '@/component/page/PageHeader';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { useQuery } from '@/network/query/useQuery';
import { backToWalletHistory } from '@/onchain/backTo';
import { operationLockKey } from '@/onchain/operations/operationKinds';
import type { WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { useInterceptWalletBiometricAuth } from '@/onchain/screens/gate/walletGate';
import { defaultSwapSettings, type SwapSettings } from '@/onchain/swap/settings';
import { quotedAmountsOf, totalTaxOf, valueInUsd } from '@/onchain/swap/swapFacts';
import { useSwap } from '@/onchain/swap/useSwap';
import { useSwapTokens } from '@/onchain/swap/useSwapTokens';
import { UnansweredNotice } from '@/wallet/views/UnansweredNotice';
import { PaidAmount, ReceivedAmount } from './amountFields';
import { ChangeSideButton } from './ChangeSideButton';
import { CoinCard, CoinCardHeight, type Direction } from './CoinCard';
import { LastSwap } from './LastSwap';
import { SwapButton } from './SwapButton';
import { SwapDetails } from './SwapDetails';
import { SwapHints } from './SwapHints';
import { useSwapAmount } from './useSwapAmount';

/**
 * The sheet's code is imported when the list is opened, not together with the page. `direction`
 * tells the sheet which side is being chosen, and the callback receives the chosen token.
 */
const chooseCoin = (direction: Direction, onCoinSelected: (token: WalletToken) => void) =>
  openLazySheet(() => import('./CoinSelectSheet'), { direction, onCoinSelected });

/**
 * Kept apart from the page component, so its hooks and requests run only once there is a user ID,
 * and its state ends with the surrounding `FormScope`.
 */
const Swap = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { params } = useRoute<RouteProp<StackParams, 'WalletAccountSwapPage'>>();
  // Blocks the page until the user enables confirmations with this device.
  useInterceptWalletBiometricAuth({ isFocused: usePageFocused(), fromPage: 'WalletAccountSwapPage' });
  // The user pays with `in_token`, and receives `out_token`. `tokenWithoutDecimals` is one of them, if its amounts can't be converted.
  const { in_token, out_token, tokenQueries, selectToken, reversePair, tokenWithoutDecimals } =
    useSwapTokens(params);
  // While `newSlippage` is undefined, the slippage limit is automatic and the recommended one
  // applies. A value in it is the user's own limit and takes precedence.
  const [settings, setSettings] = useChoice<SwapSettings>('settings', defaultSwapSettings);
  const { amount, setAmount, clearSentAmount, setShareOfBalance, isCalculating } = useSwapAmount();
  // Set once a swap was sent. The last swap is displayed only while the amount is empty, so typing
  // a new amount hides it, and clearing the field brings it back.
  const [lastSwapId, setLastSwapId] = useState<string>();
  // Balance of the received token, requested only after one is selected, as there is no address to
  // ask for before. The balance of the paid token comes from `useSwap` instead.
  const outBalance = useQuery({
    ...WalletAccountService.getTokenBalanceInfo(out_token?.token_address ?? ''),
    enabled: out_token !== undefined,
  });
  // The hints and the button below get this same object, so what they show and what is sent come
  // from one state. The queries for the tokens and the received balance are handed over too, as
  // they are made outside of `useSwap`.
  const swap = useSwap({
    in_token,
    out_token,
    amount,
    settings,
    otherQueries: [...tokenQueries, outBalance],
  });
  // `facts` has all data that affects the swap, such as its quote and fees. Undefined until both tokens are selected.
  const { facts, recommendedSlippage, gasPrice, balance } = swap;
  const isQuoteLoading = swap.route.loading;
  // The string 'NaN' marks an unknown amount, here without facts and below for an empty paid
  // amount. It keeps an unknown value apart from a real 0 when the value in USD is calculated.
  const receivedAmount = facts
    ? quotedAmountsOf(facts.quote, facts.out_token, totalTaxOf(facts)).amount
    : 'NaN';

  // Used by both cards and by the swap button, which asks for the paid token first and for the
  // received one once the paid one is set.
  const openTokenList = (direction: Direction) =>
    chooseCoin(direction, (token) => {
      // The checks below still see the pair from before this selection, although it is made first:
      // `in_token` and `out_token` are constants of the render in which the list was opened. With
      // ETH to USDT, choosing LINK on either side matches neither token and drops the slippage
      // limit. Choosing ETH as the received token matches the paid one, so the limit stays and
      // only the amount is cleared.
      selectToken(direction === 'From' ? 'in_token' : 'out_token', token);
      const isPaidToken = token.token_address === in_token?.token_address;
      const isReceivedToken = token.token_address === out_token?.token_address;
      // The user has set the slippage limit for the previous tokens.
      if (!isPaidToken && !isReceivedToken) setSettings({ ...settings, newSlippage: undefined });
      // Selecting the paid token as the received one reverses the pair.
      const isReversed = direction === 'To' && isPaidToken;
      // The amount is in the paid token, which has changed.
      if (direction === 'From' || isReversed) setAmount('');
    });
  // Opened from the header and from the swap details. The sheet edits its own copy and hands back
  // the complete settings on saving, so closing it changes nothing. The gas limit and the
  // recommended slippage are those known at the time of opening.
  const openSettings = () =>
    openLazySheet(() => import('./WalletSwapSettingSheet'), {
      settings,
      gasLimit: facts?.quote?.gas_limit,
      autoSlippage: recommendedSlippage,
      onConfirmPress: setSettings,
    });

  return (
    <View style={style.page}>
      <PageHeader
        title={st('onchain_swap')}
        end={
          <TouchableOpacity
            aria-label={st('onchain_swap_settings')}
            onPress={openSettings}
            style={style.settings}
          >
            <Settings2 size={20} color={accent} />
          </TouchableOpacity>
        }
      />
      <FormScroll contentContainerStyle={style.content}>
        <UnansweredNotice lockKey={operationLockKey} history={backToWalletHistory} />
        <View style={style.cards}>
          <CoinCard
            direction="From"
            coin={in_token}
            onChooseCoin={() => openTokenList('From')}
            usdValue={valueInUsd(amount || 'NaN', in_token?.price)}
            balance={balance}
            onAmountPress={(share) =>
              setShareOfBalance(share, {
                in_token,
                out_token,
                balance,
                gasPrice,
                slippage: facts?.slippage,
                gasType: settings.gasType,
              })
            }
          >
            <DraftScope value={in_token?.token_address ?? ''}>
              <PaidAmount
                amount={amount}
                decimals={in_token?.decimals}
                isBusy={isCalculating}
                onChange={setAmount}
              />
            </DraftScope>
          </CoinCard>
          <ChangeSideButton
            onPress={() => {
              reversePair();
              // Without this, 3 LINK would turn into 3 ETH after reversing. The slippage limit is
              // kept, as the two tokens are still the same.
              setAmount('');
            }}
            style={style.directionButton}
          />
          <CoinCard
            direction="To"
            coin={out_token}
            onChooseCoin={() => openTokenList('To')}
            usdValue={valueInUsd(receivedAmount, out_token?.price)}
            balance={outBalance.data}
          >
            <ReceivedAmount
              amount={amount ? receivedAmount : undefined}
              // Screen readers announce the result once for each amount and pair, not after each quote.
              announcementKey={
                amount && facts?.quote
                  ? [amount, in_token?.token_address, out_token?.token_address].join(' ')
                  : undefined
              }
              isLoading={isQuoteLoading}
            />
          </CoinCard>
        </View>
        <SwapHints swap={swap} tokenWithoutDecimals={tokenWithoutDecimals} />
        {isQuoteLoading && <SkeletonRows count={5} hasIcons={false} isInset rowHeight={40} />}
        {facts?.quote && (
          <SwapDetails facts={facts} isAuto={settings.newSlippage === undefined} onSettings={openSettings} />
        )}
        {!amount && lastSwapId !== undefined && <LastSwap tx_id={lastSwapId} />}
      </FormScroll>
      <SwapButton
        swap={swap}
        settings={settings}
        onChooseCoin={() => openTokenList(in_token ? 'To' : 'From')}
        onSent={(sentAmount, tx_id) => {
          // `LastSwap` needs both steps: the ID of the transaction, and an amount that is empty
          // again.
          setLastSwapId(tx_id);
          clearSentAmount(sentAmount);
        }}
      />
    </View>
  );
};

/** Swaps tokens of the on-chain wallet. */
export default function WalletAccountSwapPage() {
  const st = useStr();
  const userId = useAccountInfoUserId();
  // Without a user ID, there is no form at all, just the titled page for signed-in users with no
  // content. With one, the ID is the key of the form, so switching accounts mounts a new form, and
  // the last swap of one user isn't shown to another.
  if (!userId) return <SignedInPage title={st('onchain_swap')}>{null}</SignedInPage>;
  return (
    <FormScope key={userId}>
      <Swap />
    </FormScope>
  );
}

/**
 * The middle of the gap is 2 below the first card, and half of the button is 15, so its top is at
 * the card's height + 2 - 15, which is the -13 below. Changing the gap or the button's size means
 * changing these offsets too. The absolute position keeps the button from taking up space between
 * the cards.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  settings: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  content: { gap: 12, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  cards: { gap: 4 },
  directionButton: {
    // Centers the button, which is 30 wide and high, on the gap of 4 between the cards.
    position: 'absolute',
    top: CoinCardHeight - 13,
    start: '50%',
    marginStart: -15,
    zIndex: 5,
  },
}));
