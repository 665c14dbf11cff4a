import { useNavigation } from '@react-navigation/native';
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { VButton, VButtonType } from '@/component/button/VButton';
import { ChoiceField } from '@/component/form/ChoiceField';
import { LinkButton } from '@/component/form/LinkButton';
import { FormScroll } from '@/component/page/FormScroll';
import { PageFooter } from '@/component/page/PageFooter';
import { LinkRow } from '@/component/row/LinkRow';
import { appSheet } from '@/component/sheet/appSheet';
import { toast } from '@/component/toast/toast';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { MaintenanceLocation } from '@/wallet/notices/maintenance';
import { BalancesNotice } from '@/wallet/views/BalancesNotice';
import { ChosenCoin } from '@/wallet/views/ChosenCoin';
import { DWCoinAlertInfo, DwCoinAlertView } from '@/wallet/views/DwCoinAlertView';
import { TravelRuleSheet, useTravelRuleAction } from '@/wallet/views/travelRule/useTravelRuleAction';
import { UnansweredNotice } from '@/wallet/views/UnansweredNotice';
import { useMaintenanceView } from '@/wallet/views/useMaintenanceView';
import { useWithdrawAddressValidCheck } from '@/wallet/withdrawal/address';
import { useQuotaText, useRemainingQuota } from '@/wallet/withdrawal/quotas';
import { chooseChain } from './chooseChain';
import { chooseCoin } from './chooseCoin';
import { InnerWithdrawAction } from './InnerWithdrawAction';
import { QuantityView } from './QuantityView';
import { SavedAddressList } from './SavedAddressList';
import { scanAddress } from './scanAddress';
import { withdrawalLockKey } from './submitWithdrawal';
import type { Destination } from './useDestination';
import { useSubmission } from './useSubmission';
import { useWithdrawForm } from './useWithdrawForm';
import { WithdrawalAmounts } from './WithdrawalAmounts';
import { WithdrawRemainSheet } from './WithdrawRemainSheet';

/** A notice for withdrawals to Korean exchanges. A constant, as `useTravelRuleAction` opens the sheet for each new element. */
const travelRuleSheet = <TravelRuleSheet />;

interface FormProps {
  /** One row per coin and chain. */
  rows: ChainCoin[];
  coin: ChainCoin;
  initialDestination: Partial<Destination>;
  /** Withdraws to the user's own on-chain wallet, with a fixed address and chain. */
  isToOwnWallet: boolean;
  /** Also selects an open chain of the coin. */
  onChooseCoin: (coin: string) => void;
  /** `currency` is the coin on one chain, such as "USDT_TRC20". */
  onChooseChain: (currency: string) => void;
}

/**
 * Form for a withdrawal to an address, or to another user (an "internal transfer"). `useWithdrawForm` stores and checks the input,
 * and `useSubmission` sends it.
 */
export const WithdrawalForm = ({
  rows,
  coin,
  initialDestination,
  isToOwnWallet,
  onChooseCoin,
  onChooseChain,
}: FormProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const navigation = useNavigation();
  const isBusy = useBusy(withdrawalLockKey);
  const form = useWithdrawForm(coin, initialDestination, { isBusy });
  const { problemOf } = useWithdrawAddressValidCheck();
  const { submit, submitOnceReceiverKnown, isWaitingForReceiver } = useSubmission(coin, form, {
    isToOwnWallet,
  });
  const quotaText = useQuotaText();
  const remainingQuota = useRemainingQuota();
  const maintenance = useMaintenanceView(MaintenanceLocation.withdraw);
  // Opens the notice with the page, for users under Korean regulation.
  useTravelRuleAction(travelRuleSheet);
  const { completeWithdrawal, available, isInternal } = form;
  const name = coin.display_name;
  // Internal transfers use any open chain, so users only select one if theirs was closed.
  const canChooseChain = !isToOwnWallet && (!isInternal || !coin.withdraw_enabled);

  const changeCoin = () =>
    chooseCoin(rows, (next) => {
      // The amount was entered for the previous coin.
      if (next !== coin.coinName) form.enterAmount('');
      onChooseCoin(next);
    });
  const selectOpenChain = () => onChooseCoin(coin.coinName);
  const selectSavedChain = (currency: string, { isReceiver }: { isReceiver: boolean }) => {
    const isOpen = rows.some((row) => row.currency === currency && row.withdraw_enabled);
    // Transfers to another user can use any open chain. But if the user only allows trusted addresses, the receiver's address is
    // only trusted on the saved chain.
    const canUseOtherChain = isReceiver && !form.needsTrust;
    if (!isOpen && canUseOtherChain) selectOpenChain();
    else onChooseChain(currency);
  };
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
            const isReceiver = to.uid !== undefined;
            // With `isToUser`, the title of the page would still announce a transfer to another user.
            if (!isReceiver) navigation.setParams({ isToUser: undefined } as object);
            selectSavedChain(currency, { isReceiver });
          }}
        />
      ),
    });

  return (
    <>
      <FormScroll contentContainerStyle={style.content}>
        <UnansweredNotice lockKey={withdrawalLockKey} history="withdraw" />
        <ChosenCoin coin={coin} onPress={changeCoin} />
        {canChooseChain && (
          <ChoiceField label={st('deposit_network')} value={coin.protocolDisplay} onPress={changeChain} />
        )}
        <QuantityView
          coin={coin}
          form={form}
          isToOwnWallet={isToOwnWallet}
          onScan={scan}
          onBook={openAddressBook}
        />
        {/* Below the fields, so that a late notice doesn't move them. In the footer, a long one would cover the fields. */}
        {maintenance && <View style={style.maintenance}>{maintenance}</View>}
        {!isInternal && <DWCoinAlertInfo type="withdraw" coinInfo={coin} />}
        <WithdrawalAmounts coin={coin} form={form} />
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
            loading={isBusy || isWaitingForReceiver}
            onConfirm={submitOnceReceiverKnown}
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
                : st(isToOwnWallet ? 'withdraw_to_wallet' : 'withdraw_title')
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

const styles = createStyles(() => ({
  content: { gap: 16, paddingHorizontal: 16, paddingBottom: 24 },
  // Compensates for the margins of `HorizontalTips`.
  maintenance: { marginHorizontal: -16, marginBottom: -8 },
  notice: { marginBottom: 12 },
  closed: { marginTop: -12, marginBottom: 12 },
}));
