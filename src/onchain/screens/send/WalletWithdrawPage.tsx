/*
 * Shows the form that sends one token, either to a typed or scanned address or to the user's
 * account at the exchange. The page takes the token from its route parameters and waits until its
 * decimals are known or known to be missing, then mounts the form. `useSendForm` holds the input
 * and yields `completeTransfer` once there is something to send. Submitting passes that to
 * `runOperation`, after a question if another transaction is pending, and the page is left for the
 * history if the transfer may have succeeded.
 */
import Landmark from 'lucide-react-native/icons/landmark';
import ScanLine from 'lucide-react-native/icons/scan-line';
import { Text, View } from 'react-native';
import { QRScannerType } from '@/account/qrSignIn/scanToSignIn';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageFocused } from '@/base/activity/usePageActive';
import { currentForm } from '@/base/route/currentForm';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { $st, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FormField } from '@/component/form/FormField';
import { DraftScope } from '@/component/form/useFieldDraft';
import { useInterval } from '@/component/hooks/timing';
import { usePagedList } from '@/component/list/usePagedList';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { FormScroll } from '@/component/page/FormScroll';
import { appSheet } from '@/component/sheet/appSheet';
import { useWalletFormatters } from '@/onchain/amounts';
import { backToWalletHistory, walletHistory } from '@/onchain/backTo';
import { operationLockKey } from '@/onchain/operations/operationKinds';
import { isTransactionPending } from '@/onchain/records/ownWallet';
import type { WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { useInterceptWalletBiometricAuth } from '@/onchain/screens/gate/walletGate';
import { runOperation } from '@/onchain/screens/operations/runOperation';
import { useBlockPollInterval } from '@/onchain/token/useBlockPollInterval';
import { useCompleteToken } from '@/onchain/token/useCompleteToken';
import { useWalletColors } from '@/onchain/views/brand';
import { FeeChoice } from '@/onchain/views/operations/FeeChoice';
import { TokenName } from '@/onchain/views/token/TokenName';
import { WarningHintView } from '@/onchain/views/WarningHintView';
import { readScannedAddress } from '@/wallet/address/scannedAddress';
import { AmountField } from '@/wallet/views/AmountField';
import { showTransactionPending } from './showTransactionPending';
import { useSendForm } from './useSendForm';
import { WalletSendActionBar } from './WalletSendActionBar';

/**
 * Opens the scanner and passes on what it reads through a callback, so the form stays the owner of
 * the address.
 */
const scanAddress = (onRead: (address: string) => void) =>
  navigate('RQScanner', {
    title: $st('qr_scanner_title'),
    from: QRScannerType.withdraw,
    onResult: (text) => {
      const address = readScannedAddress(text, 'ERC20');
      // A code without a readable address changes nothing: what the user has typed before stays in
      // the field.
      if (address) onRead(address);
    },
  });

/** Whether a transaction sent by the user is pending. Polls until it has ended, as the user may fill in the form meanwhile. */
const useHasPending = (): boolean => {
  const { listData, refresh } = usePagedList(WalletAccountService.getAssetHistoryList());
  // Incoming transfers don't count, as the user didn't send them, but a pending approval does.
  // While the history has not loaded, `listData` is undefined and the result is false.
  const hasPending =
    listData?.some(({ status, tx_type }) => isTransactionPending(status) && tx_type !== 'transfer_in') ??
    false;
  const pollInterval = useBlockPollInterval();
  // The delay depends on the result of the same list: a refresh that finds no pending transaction
  // makes it `undefined`, which ends the polling.
  useInterval(() => void refresh(), hasPending ? pollInterval : undefined);
  return hasPending;
};

/**
 * Takes the place of the address field for transfers to the exchange, where the user has no
 * recipient to enter.
 */
const ExchangeRecipient = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { amber, amberGround } = useWalletColors();
  return (
    <View style={style.exchange}>
      <View style={[style.disc, { backgroundColor: amberGround }]}>
        <Landmark size={20} color={amber} />
      </View>
      <View style={style.words}>
        <Text style={style.label}>{st('onchain_receiver')}</Text>
        <Text style={style.name}>{st('onchain_exchange_account')}</Text>
      </View>
    </View>
  );
};

interface Props {
  token: WalletToken;
  /**
   * Selects more than the look of the recipient: it also decides which operation runs, whether
   * device confirmation is demanded, and how `useSendForm` treats the transfer.
   */
  isToExchange: boolean;
  /** Recipient, if the previous page has set one. */
  address?: string;
}

/**
 * Expects a token whose decimals are known or known to be missing, as the page below ensures. In
 * the second case a warning replaces the amount field, so no amount can be entered.
 */
const Form = ({ token, isToExchange, address }: Props) => {
  // Blocks the page until the user enables confirmations with this device.
  useInterceptWalletBiometricAuth({
    isFocused: usePageFocused(),
    fromPage: 'WalletWithdrawPage',
    // Transfers to the exchange need no verification.
    isOff: isToExchange,
  });
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const format = useWalletFormatters();
  // The form needs this as well as the button: during an operation the balance can already
  // decrease, and the entered amount must not follow it until the operation has ended.
  const isBusy = useBusy(operationLockKey);
  const form = useSendForm(token, isToExchange, isBusy, address);
  const hasPending = useHasPending();
  const { completeTransfer, problems, warnings } = form;

  // Takes the transfer as a parameter instead of reading it from the form. The form can render
  // again while the sheet about a pending transaction is open, and the user's answer still applies
  // to the transfer that was submitted. The page is looked up before the first `await`, as another
  // one may be current when the operation ends.
  const send = async (choice: NonNullable<typeof completeTransfer>) => {
    // After sending, the user leaves this form and the selection of a token that led to it.
    const page = currentForm('WalletWithdrawSelectCoinPage');
    // Both kinds receive the warnings that the form showed for this transfer, so the operation
    // knows of them too.
    const outcome = await (isToExchange
      ? runOperation('toExchange', choice, { warnings })
      : runOperation('send', choice, { warnings }));
    // Also after an unknown outcome, as the history shows it, while the form could send the amount again.
    if (mayHaveSucceeded(outcome)) page.leaveFor('TrelmMain', walletHistory());
  };
  // Sends directly if nothing is pending, and otherwise asks first. Without a complete transfer it
  // does nothing, which also narrows the type for the calls below.
  const submit = () => {
    if (!completeTransfer) return;
    if (!hasPending) {
      void send(completeTransfer);
      return;
    }
    // Nothing is sent by opening this sheet: if the user closes it without a choice, the form
    // remains as it was.
    showTransactionPending({
      onOpenHistory: () => {
        appSheet.dismissAll();
        backToWalletHistory();
      },
      // The sheets are dismissed first, so that this question is gone when the operation begins.
      // `completeTransfer` is the value from the render in which the user pressed the button.
      onSendAnyway: () => {
        appSheet.dismissAll();
        void send(completeTransfer);
      },
    });
  };

  // The address problem has two ways to appear. With 41 characters it waits until the user leaves
  // the field; with 42, the length of `0x` and 40 hexadecimal digits, it appears while typing.
  // Spaces around a pasted address don't count. Each warning has its message as the key, so two
  // warnings with the same text would collide. The footer shows `--` as long as the form has no
  // amount.
  return (
    <>
      <FormScroll contentContainerStyle={style.content}>
        <View style={style.token}>
          <TokenName token={token} />
          <View style={style.balanceColumn}>
            <Text style={style.label}>{st('word_available')}</Text>
            <Text numberOfLines={1} style={style.balance}>
              {format.roughly(form.balance)}
            </Text>
          </View>
        </View>
        {isToExchange ? (
          <ExchangeRecipient />
        ) : (
          <FormField
            label={st('onchain_send_address')}
            value={form.address}
            onChange={form.enterAddress}
            // Shown immediately, as soon as the address has all 42 characters.
            error={form.address.trim().length >= 42 ? problems.address : undefined}
            // Shown when the user leaves the field.
            problem={problems.address}
            button={
              <TouchableOpacity
                aria-label={st('word_scan_a_code')}
                onPress={() => scanAddress(form.enterAddress)}
                style={style.icon}
              >
                <ScanLine size={24} color={accent} />
              </TouchableOpacity>
            }
          />
        )}
        {token.decimals === undefined ? (
          <WarningHintView message={st('onchain_no_decimals')} isRedHighlight />
        ) : (
          <AmountField
            label={st('onchain_send_amount')}
            value={form.text}
            onChange={form.enterAmount}
            coin={
              // Truncated, as the creator of a token can choose any name.
              <Text numberOfLines={1} style={style.unit}>
                {token.symbol}
              </Text>
            }
            maxAmount={form.maxAmount}
            problem={problems.amount}
          />
        )}
        {
          // Transfers to the exchange need its deposit address.
          form.isDepositUnavailable && (
            <InlineRetry
              text={st('onchain_send_no_way')}
              showImage={false}
              onRetry={form.reloadDepositAddress}
            />
          )
        }
        <View style={style.fees}>
          <Text style={style.heading}>{st('onchain_network_fee')}</Text>
          <FeeChoice
            gasLimit={form.gasLimit}
            chosen={form.speed}
            onChoose={({ type }) => form.setSpeed(type)}
          />
        </View>
        {warnings.map(({ message, isDangerous }) => (
          <WarningHintView key={message} message={message} isRedHighlight={isDangerous} />
        ))}
      </FormScroll>
      <WalletSendActionBar
        token={token}
        caption={st('onchain_send_leaves')}
        value={form.amount === undefined ? '--' : `${format.exact(form.amount)} ${token.symbol}`}
        submitText={st(isToExchange ? 'onchain_send_move' : 'onchain_send')}
        isDisabled={!completeTransfer}
        isBusy={isBusy}
        onSubmit={submit}
      />
    </>
  );
};

/** Sends a token to an address, or to the user's account at the exchange. */
export default function WalletWithdrawPage() {
  const st = useStr();
  // `isFromTrelm`: the token moves from the on-chain wallet to the user's account at the exchange.
  const { currentCoin, isFromTrelm, targetAddress } = useParams('WalletWithdrawPage') ?? {};
  // Only the value `true` selects the exchange. If the parameter is missing, the token goes to an
  // address.
  const isToExchange = isFromTrelm === true;
  // A coin without a contract address counts as no coin, and the page then offers the selection of
  // a token instead of a form.
  const { token, tokenQuery, hasNoDecimals } = useCompleteToken(
    currentCoin?.token_address ? currentCoin : undefined,
  );
  // Exactly one of three contents appears: a button to the token selection, the form, or the state
  // of the request for the token's decimals. The selection gets `isFromTrelm` and `targetAddress`
  // back, so the purpose and the recipient survive the detour. `DraftScope` ties typed texts to
  // the contract address: an amount of 0.5 entered for one token must not reappear for another.
  return (
    <SignedInPage
      title={
        isToExchange
          ? st('trade_wallet_account_transfer_from_trelm')
          : st('onchain_send_title', { coin: currentCoin?.symbol ?? '' })
      }
    >
      {!token && (
        <EmptyComponent
          text={st('onchain_send_nothing')}
          buttonText={st('onchain_send_choose')}
          onPress={() => navigate('WalletWithdrawSelectCoinPage', { isFromTrelm, targetAddress })}
          style={{ paddingTop: 96 }}
        />
      )}
      {token &&
        // Links can lack the decimals of the token, which are loaded first. If it has none, the form opens with a warning.
        (token.decimals !== undefined || hasNoDecimals ? (
          <DraftScope value={token.token_address}>
            <Form token={token} isToExchange={isToExchange} address={targetAddress} />
          </DraftScope>
        ) : (
          <PageLoadingOrError query={tokenQuery} />
        ))}
    </SignedInPage>
  );
}

/**
 * Long texts from tokens must not push out their neighbours: the balance column takes at most 48%
 * of its row, and the symbol beside the amount at most 96 points. The radius of the disc is half
 * its width of 40, which makes it round.
 */
const styles = createStyles((t) => ({
  content: { gap: 16, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  token: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12 },
  balanceColumn: { maxWidth: '48%', alignItems: 'flex-end', gap: 2 },
  label: { ...font.label, color: t.secondary },
  balance: {
    ...font.large,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  exchange: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  disc: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  words: { flex: 1, gap: 2 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  unit: { maxWidth: 96, ...font.body, color: t.secondary },
  fees: { gap: 8 },
  heading: { ...font.body, fontWeight: '600', color: t.accent },
}));
