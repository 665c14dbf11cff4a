import { useNavigation } from '@react-navigation/native';
import History from 'lucide-react-native/icons/history';
import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import type { ParamsOf } from '@/base/route/params';
import { useParams } from '@/base/route/useParams';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { VButton, VButtonType } from '@/component/button/VButton';
import { ChoiceField } from '@/component/form/ChoiceField';
import { LinkButton } from '@/component/form/LinkButton';
import { NavigationRight } from '@/component/header/navigationParts';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { FormScroll } from '@/component/page/FormScroll';
import { PageFooter } from '@/component/page/PageFooter';
import { LinkRow } from '@/component/row/LinkRow';
import { ParamsList } from '@/component/row/ParamsList';
import { appSheet } from '@/component/sheet/appSheet';
import { toast } from '@/component/toast/toast';
import { checksumAddress, isEthereumAddress } from '@/wallet/address/ethereum';
import { useLiveChainCoins } from '@/wallet/coins/chainCoins';
import { MaintenanceLocation } from '@/wallet/notices/maintenance';
import type { WalletCoin } from '@/wallet/terms';
import { BalancesNotice } from '@/wallet/views/BalancesNotice';
import { ChosenCoin } from '@/wallet/views/ChosenCoin';
import { DWCoinAlertInfo, DwCoinAlertView } from '@/wallet/views/DwCoinAlertView';
import { TravelRuleSheet, useTravelRuleAction } from '@/wallet/views/travelRule/useTravelRuleAction';
import { UnansweredNotice } from '@/wallet/views/UnansweredNotice';
import { useMaintenanceView } from '@/wallet/views/useMaintenanceView';
import { useWithdrawAddressValidCheck } from '@/wallet/withdrawal/address';
import { refreshRemainingQuota, useQuotaText, useRemainingQuota } from '@/wallet/withdrawal/quotas';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { chooseChain } from './chooseChain';
import { chooseCoin } from './chooseCoin';
import { InnerWithdrawAction } from './InnerWithdrawAction';
import { QuantityView } from './QuantityView';
import { SavedAddressList } from './SavedAddressList';
import { scanAddress } from './scanAddress';
import { submitWithdrawal, withdrawalLockKey } from './submitWithdrawal';
import { useInitialParams } from './useInitialParams';
import { useTravelRule } from './useTravelRule';
import { type Destination, useWithdrawForm } from './useWithdrawForm';
import { WithdrawGate } from './WithdrawGate';
import { WithdrawRemainSheet } from './WithdrawRemainSheet';

/** Chain of the user's own on-chain wallet. */
const walletChain = 'ERC20';

/** A warning for users under Korean regulation. A constant, as `useTravelRuleAction` opens the sheet for each new element. */
const travelRuleSheet = <TravelRuleSheet />;

interface FormProps {
  /** One row per coin and chain. */
  rows: WalletCoin[];
  coin: WalletCoin;
  initialDestination: Partial<Destination>;
  /** Withdraws to the user's own on-chain wallet, with a fixed address and chain. */
  isToWallet: boolean;
  onChooseCoin: (coin: string) => void;
  /** `currency` is the coin on one chain, such as "USDT_TRC20". */
  onChooseChain: (currency: string) => void;
}

const Form = ({ rows, coin, initialDestination, isToWallet, onChooseCoin, onChooseChain }: FormProps) => {
  const st = useStr();
  const num = useNum();
  const { balanceText } = useAmountFormatters();
  const style = useStyle(styles);
  const navigation = useNavigation();
  const isBusy = useBusy(withdrawalLockKey);
  const form = useWithdrawForm(coin, initialDestination, { isBusy });
  const { problemOf } = useWithdrawAddressValidCheck();
  const mustNameReceiver = useTravelRule(coin.coinName);
  const quotaText = useQuotaText();
  const remainingQuota = useRemainingQuota();
  const maintenance = useMaintenanceView(MaintenanceLocation.withdraw);
  useTravelRuleAction(travelRuleSheet);
  const { completeWithdrawal, received, available, isInternal } = form;
  const name = coin.display_name;

  const changeCoin = () =>
    chooseCoin(rows, (next) => {
      // The amount was entered for the previous coin.
      if (next !== coin.coinName) form.enterAmount('');
      onChooseCoin(next);
    });
  const changeChain = () =>
    chooseChain({
      chains: rows.filter(({ coinName }) => coinName === coin.coinName),
      chosen: coin.currency,
      isInternal,
      onChoose: onChooseChain,
    });
  const scan = () =>
    scanAddress(coin, (address) => {
      form.enterAddress(address);
      if (problemOf(address, coin) === undefined) toast(st('qr_scanner_success'));
    });
  const openAddressBook = () =>
    appSheet.push({
      content: (
        <SavedAddressList
          coinName={coin.coinName}
          displayName={name}
          onPick={(to, currency) => {
            appSheet.dismissAll();
            form.setDestination(to);
            // The title would still announce a transfer to another user.
            if (to.uid === undefined) navigation.setParams({ isToUser: undefined } as object);
            const isOpen = rows.some((row) => row.currency === currency && row.withdraw_enabled);
            // Internal transfers can use any open chain, unless only the chain of the saved address is trusted.
            if (to.uid === undefined || isOpen || form.needsTrust) onChooseChain(currency);
            else onChooseCoin(coin.coinName);
          }}
        />
      ),
    });

  const submit = async () => {
    if (!completeWithdrawal) return;
    const { status } = await submitWithdrawal(completeWithdrawal, {
      // The on-chain wallet belongs to the user, not to another exchange.
      mustNameReceiver: !isToWallet && mustNameReceiver(completeWithdrawal),
      available,
    });
    // The user has cancelled it.
    if (status === 'stopped') return;
    refreshRemainingQuota();
    // Clears the form, so that a second tap can't repeat the withdrawal. The fixed address of the on-chain wallet stays.
    if (status !== 'rejected') form.clear(isToWallet);
  };

  /** The button was tapped before the recipient was found. */
  const [isWaiting, setWaiting] = useState(false);
  const submitOrWait = () => {
    // On phones, the field keeps the focus when the button is tapped.
    form.lookUpReceiver();
    if (form.isReceiverPending) setWaiting(true);
    else void submit();
  };
  const submitWaiting = useEffectEvent(() => submit().finally(() => setWaiting(false)));
  useEffect(() => {
    if (isWaiting && !form.isReceiverPending) void submitWaiting();
  }, [isWaiting, form.isReceiverPending]);

  return (
    <>
      <FormScroll contentContainerStyle={style.content}>
        <UnansweredNotice lockKey={withdrawalLockKey} history="withdraw" />
        <ChosenCoin coin={coin} onPress={changeCoin} />
        {/* Internal transfers use any open chain, so users only select one if theirs was closed. */}
        {(!isInternal || !coin.withdraw_enabled) && !isToWallet && (
          <ChoiceField label={st('deposit_network')} value={coin.protocolDisplay} onPress={changeChain} />
        )}
        <QuantityView
          coin={coin}
          form={form}
          isToWallet={isToWallet}
          onScan={scan}
          onBook={openAddressBook}
        />
        {/* Below the fields, so that a late notice doesn't move them. In the footer, a long one would cover the fields. */}
        {maintenance && <View style={style.maintenance}>{maintenance}</View>}
        {!isInternal && <DWCoinAlertInfo type="withdraw" coinInfo={coin} />}
        <ParamsList
          data={[
            {
              title: st('word_available'),
              value: balanceText(available, coin.coinName, name),
            },
            ...(form.heldBack === undefined
              ? []
              : [
                  {
                    title: st('deposit_held'),
                    value: balanceText(form.heldBack, coin.coinName, name),
                    explanation: st('tplusn_limit_amount_tips', { days: form.heldDays }),
                  },
                ]),
            {
              title: st('withdraw_fee'),
              value: form.fee === undefined ? '--' : num(form.fee, { coin: name }),
            },
            {
              title: st('withdraw_received'),
              value: received === undefined ? '--' : num(received, { coin: name }),
            },
          ]}
        />
        <LinkRow
          role="button"
          text={st('withdraw_quota')}
          value={quotaText(remainingQuota)}
          onPress={() => appSheet.push({ content: <WithdrawRemainSheet /> })}
        />
        {!isInternal && (
          <LinkButton text={st('withdraw_fees')} isSubtle onPress={() => navigate('WithdrawFeePage')} />
        )}
      </FormScroll>
      <PageFooter>
        {/* Its text is short, so it fits into the footer, where late notices don't move the fields. */}
        <BalancesNotice isKnown={available !== undefined} style={style.notice} />
        {!coin.withdraw_enabled && (
          <View style={style.closed}>
            <DwCoinAlertView
              type="error"
              tipText={st('withdraw_chain_closed', { coin: name, network: coin.protocolDisplay })}
            />
          </View>
        )}
        {isInternal ? (
          <InnerWithdrawAction
            disabled={!form.canSubmit}
            loading={isBusy || isWaiting}
            onConfirm={submitOrWait}
          />
        ) : (
          <VButton
            type={VButtonType.primary}
            text={
              completeWithdrawal
                ? st('withdraw_submit', {
                    amount: num(completeWithdrawal.amount, { of: name }),
                    coin: name,
                  })
                : st(isToWallet ? 'withdraw_to_wallet' : 'withdraw_title')
            }
            disabled={!completeWithdrawal}
            loading={isBusy}
            onPress={() => void submit()}
          />
        )}
      </PageFooter>
    </>
  );
};

type WithdrawParams = NonNullable<ParamsOf<'withdraw'>>;

/** First open chain of a coin, or its first one if all are closed. For links and choices that name only the coin. */
const openChainOf = (rows: readonly WalletCoin[], coin: string) => {
  const coinChains = rows.filter(({ coinName }) => coinName === coin);
  return (coinChains.find(({ withdraw_enabled }) => withdraw_enabled) ?? coinChains[0])?.currency;
};

const CoinWithdrawal = ({ rows, ...params }: WithdrawParams & { rows: WalletCoin[] }) => {
  const st = useStr();
  const {
    coin: initialCoin = rows.some(({ coinName }) => coinName === 'USDT') ? 'USDT' : (rows[0]?.coinName ?? ''),
    currency: initialCurrency,
    targetAddress = '',
    memo = '',
  } = params;
  // The chain is kept once it was shown, or if the address belongs to it: several chains share addresses, and a closed one must
  // not be replaced by another.
  const [selectedCurrency, setSelectedCurrency] = useState(() =>
    (initialCurrency && targetAddress) || rows.some(({ currency }) => currency === initialCurrency)
      ? initialCurrency
      : openChainOf(rows, initialCoin),
  );
  const coin = rows.find(({ currency }) => currency === selectedCurrency);
  const coinName = coin?.coinName;
  const navigation = useNavigation();
  const isToWallet = isToOwnWallet(params);
  // Stores coin and chain in the page's URL. After a reload, the address field restores its text, which belongs to this chain.
  // The address of the user's own wallet isn't stored. Without it, the page asks for any address, and loses the wallet's title.
  useEffect(() => {
    if (coinName)
      navigation.setParams({
        coin: coinName,
        currency: selectedCurrency,
        isFromTrelm: isToWallet || undefined,
      } as object);
  }, [navigation, coinName, selectedCurrency, isToWallet]);
  const chooseAnother = () => chooseCoin(rows, (next) => setSelectedCurrency(openChainOf(rows, next)));
  if (!coin && rows.length)
    return (
      <EmptyComponent
        drawing="coins"
        // A saved or earlier address can belong to a chain that the exchange has removed.
        text={st(selectedCurrency ? 'wallet_refused_closed' : 'withdraw_coin_unknown')}
        buttonText={st('deposit_select_coin')}
        onPress={chooseAnother}
        style={{ paddingTop: 96 }}
      />
    );
  if (!coin) return <EmptyComponent text={st('withdraw_network_closed')} style={{ paddingTop: 96 }} />;
  // Users copy the address with its checksum. Without it, the address wouldn't equal the one that they have saved and trusted.
  const address =
    isToWallet && isEthereumAddress(targetAddress) ? checksumAddress(targetAddress) : targetAddress;
  // The user has selected another coin, as the chain of the address was removed.
  const isOtherChain = initialCurrency !== undefined && initialCurrency !== selectedCurrency;
  return (
    <Form
      rows={rows}
      coin={coin}
      initialDestination={params.isToUser ? { uid: '' } : isOtherChain ? {} : { address, memo }}
      isToWallet={isToWallet}
      onChooseCoin={(next) => setSelectedCurrency(openChainOf(rows, next))}
      onChooseChain={setSelectedCurrency}
    />
  );
};

/** The on-chain wallet ("Trelm") has opened the page with its own address. */
const isToOwnWallet = ({ isFromTrelm, targetAddress }: WithdrawParams) =>
  isFromTrelm === true && targetAddress !== undefined;

const Content = (params: WithdrawParams) => {
  const coinsQuery = useLiveChainCoins();
  const { data: allRows } = coinsQuery;
  if (!allRows) return <PageLoadingOrError query={coinsQuery} />;
  const rows = isToOwnWallet(params)
    ? allRows.filter(({ protocol }) => protocol.toUpperCase() === walletChain)
    : allRows;
  return <CoinWithdrawal {...params} rows={rows} />;
};

const Withdrawal = () => {
  const params = useInitialParams('withdraw');
  return (
    <WithdrawGate>
      <Content {...params} />
    </WithdrawGate>
  );
};

/** Withdraws coins to an address, or sends them to another user. */
export default function WithdrawPage() {
  const st = useStr();
  const { accent } = useTheme();
  // `useInitialParams` removes the address from the parameters, but keeps these.
  const { isFromTrelm, isToUser } = useParams('withdraw') ?? {};
  return (
    <SignedInPage
      title={st(isFromTrelm ? 'withdraw_to_wallet' : isToUser ? 'withdraw_internal_title' : 'withdraw_title')}
      right={
        <NavigationRight
          icon={<History size={20} color={accent} />}
          label={st('deposit_history')}
          onPress={() => navigate('dwHistory', { type: 'withdraw' })}
        />
      }
    >
      <Withdrawal />
    </SignedInPage>
  );
}

const styles = createStyles(() => ({
  content: { gap: 16, paddingHorizontal: 16, paddingBottom: 24 },
  // Compensates for the margins of `HorizontalTips`.
  maintenance: { marginHorizontal: -16, marginBottom: -8 },
  notice: { marginBottom: 12 },
  closed: { marginTop: -12, marginBottom: 12 },
}));
