/*
 * Lets the user choose how to make a bank transfer and leads them to the page for it. `Channels`
 * loads the payment companies and polls the user's status with the banks; `open` runs on
 * "continue" and either navigates on or deals with the first obstacle. It handles one obstacle per
 * press: after adding an email or address, the user continues again and meets the next one, if
 * any.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { AccountType } from '@/account/client/AccountType';
import { checkEnableFiatDepositShowNeedKYCAlert } from '@/account/kyc/kycGates';
import { refreshKycData, useKycData } from '@/account/kyc/kycSlice';
import { useAccountData } from '@/account/state/useAccountData';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { AlertOb } from '@/component/alert/AlertOb';
import { showExplanation } from '@/component/alert/showExplanation';
import { VButton, VButtonType } from '@/component/button/VButton';
import { showErrorToast, toast } from '@/component/toast/toast';
import { useQuery } from '@/network/query/useQuery';
import { bankChannels, bankInformation } from '@/wallet/fiat/bankTransfers';
import { depositObstacleOf } from '@/wallet/fiat/depositObstacles';
import { ach, ChannelSelector, closedText } from './ChannelSelector';
import { forSignedIn } from './forSignedIn';
import { LoadingOrError } from './LoadingOrError';

const enterAddress = () => navigate('FiatAddressPage', { owner: 'bank' });

const Channels = () => {
  const st = useStr();
  const locale = useLocale();
  const style = useStyle(styles);
  const isActive = usePageActive();
  const kycData = useKycData();
  const [email] = useAccountData();
  const { data: channels, error, refetch } = useQuery(bankChannels);
  // `open` reads the latest polled result instead of waiting for a request, so a status that
  // changes while the page is active counts at the next press.
  const information = useQuery({ ...bankInformation, enabled: isActive, refetchInterval: 10_000 });
  const [choice, setChoice] = useState<string>();
  // Until the user chooses, the first available company is selected: if the first is closed and
  // the second open, it is the second. With none available, or before the list has loaded, it is
  // `ach`. A choice by the user wins over later changes of the list.
  const selectedCompany = choice ?? channels?.find(({ isAvailable }) => isAvailable)?.company ?? ach;
  // Undefined for `ach`, transfers from the United States, which have no payment company.
  const channel = channels?.find(({ company }) => company === selectedCompany);

  // The identity data has to come first, since both the `ach` path and the obstacles depend on the
  // check made with it. If it is missing, the press only starts loading it, and the user has to
  // press again.
  const open = () => {
    if (!kycData) {
      refreshKycData({ origin: 'bank' });
      toast(st('KYC_loading_please_wait'));
      return;
    }
    // Also opens an alert if the identity isn't verified.
    const isVerified = checkEnableFiatDepositShowNeedKYCAlert(kycData, st, locale);
    // Handled before the obstacles, because there is no channel to check here. Only the identity
    // matters, and if it isn't verified, the alert is already open.
    if (selectedCompany === ach) {
      if (isVerified) navigate('AchDetail');
      return;
    }
    switch (depositObstacleOf({ isVerified, hasEmail: Boolean(email), channel, status: information.data })) {
      case 'identity':
        // Nothing to show, as the identity check above has already opened its alert.
        return;
      case 'closed':
        toast(closedText(st, channel));
        return;
      case 'email':
        AlertOb({
          title: st('bank_transfer_email_title'),
          okText: st('bank_transfer_email_add'),
        }).subscribe(
          (isConfirmed) => isConfirmed && navigate('AccountBindPage', { bindType: AccountType.email }),
        );
        return;
      // The status isn't loaded: loads it for the next attempt.
      case 'unknown':
        // Shows why the previous load failed before trying again. The press doesn't go on by
        // itself once the status arrives.
        if (information.error) showErrorToast(information.error);
        void information.refetch();
        return;
      case 'addressMissing':
        enterAddress();
        return;
      case 'addressRejected':
        AlertOb({
          title: st('title_notice'),
          content: st('bank_transfer_address_rejected'),
          okText: st('bank_transfer_address_again'),
        }).subscribe((isConfirmed) => isConfirmed && enterAddress());
        return;
      case 'addressPending':
      case 'applicationPending':
        // In both cases the user can only wait, so this explains the state and offers no action.
        showExplanation({ title: st('title_notice'), content: st('bank_transfer_status_tip1') });
        return;
      // There is no obstacle.
      case 'open':
        // The detail page finds its channel, account details and rate by this parameter.
        navigate('BankTransferDetail', { company: selectedCompany });
    }
  };

  return (
    <AccountFormPage
      title={st('bank_transfer_title')}
      footer={
        <VButton type={VButtonType.primary} text={st('word_continue')} disabled={!channels} onPress={open} />
      }
    >
      <Text style={style.text}>{st('bank_transfer_intro')}</Text>
      {!channels && <LoadingOrError error={error} onRetry={refetch} />}
      {channels && <ChannelSelector channels={channels} chosen={selectedCompany} onChoose={setChoice} />}
    </AccountFormPage>
  );
};

/** Selects a payment company for a bank transfer. */
export default forSignedIn('bank_transfer_title', Channels);

const styles = createStyles((t) => ({
  text: { ...font.body, color: t.secondary },
}));
