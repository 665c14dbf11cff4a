import { setStringAsync } from 'expo-clipboard';
import { useEffect, useState } from 'react';
import { Text } from 'react-native';
import { VerifyLayout } from '@/account/screens/verify/VerifyLayout';
import { DataReportTool } from '@/base/report/DataReportTool';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { AlertOb } from '@/component/alert/AlertOb';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { QrPicture } from '@/component/drawing/QrPicture';
import { LinkButton } from '@/component/form/LinkButton';
import { useEffectOnce } from '@/component/hooks/timing';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { toastError } from '@/component/toast/toast';
import { fetchServerTime } from '@/network/clock/fetchServerTime';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { Constants } from '@/platform/build/constants';
import { preventScreenCapture } from '@/platform/proof/privateScreen';
import {
  type AuthenticatorKey,
  authenticatorStore,
  importLink,
  scannedLink,
  TOTP_SCHEME,
} from './authenticatorApp';
import { CopyRow } from './CopyRow';
import { FirstCodeForm } from './FirstCodeForm';
import { GuideStep } from './GuideStep';
import { SetupIllustration } from './SetupIllustration';
import { useInstalledApp } from './useInstalledApp';

/** Reports how far the device's time differs from the server's, as a wrong clock makes codes invalid. */
export const useReportTimeDiff = () =>
  useEffectOnce(() => {
    const request = requestWithRetry(fetchServerTime, {
      name: 'useReportTimeDiff',
      maxRetryCount: 2,
    }).subscribe({
      next: (timestamp) =>
        DataReportTool.reportEvent('velkor_otp_auth_time_diff', [DATA_REPORT_CHANNEL.enumFirebase], {
          value1: String(Date.now()),
          value2: timestamp,
        }),
      error: () => {},
    });
    return () => request.unsubscribe();
  });

interface Props {
  authenticatorKey: AuthenticatorKey;
  /** Number of rejected codes, each of which empties the code field, and the reason of the last rejection. */
  rejectionCount: number;
  rejection?: string;
  onCode: (code: string) => void;
}

/**
 * Shows the key to add to an authenticator app, and asks for its first code. The key is a property and not a route parameter,
 * which would appear in the browser's address.
 */
export const BindOtpPage = ({ authenticatorKey, rejectionCount, rejection, onCode }: Props) => {
  const { username, secret } = authenticatorKey;
  const st = useStr();
  const style = useStyle(styles);
  const isInstalled = useInstalledApp(TOTP_SCHEME);
  const [copied, setCopied] = useState({ username: false, secret: false });
  useReportTimeDiff();
  useEffect(() => preventScreenCapture(), []);

  const offerToOpen = (field: 'username' | 'secret') => {
    setCopied((previous) => ({ ...previous, [field]: true }));
    // Android apps take name and key from the link. On other devices, the link only opens the app, and the user pastes them.
    const canImport = Constants.isAndroid && isInstalled;
    const manualText =
      field === 'secret' ? st('account_bind_otp_ga_key_content') : st('account_bind_otp_ga_username_content');
    AlertOb({
      title: canImport ? st('account_bind_otp_auto_import_title') : st('account_bind_otp_ga_title'),
      content: canImport ? st('account_bind_otp_auto_import_content') : manualText,
      cancelText: st('discard_title'),
      okText: canImport ? st('account_bind_otp_auto_import_confirm') : st('account_bind_otp_ga_open'),
    }).subscribe((isConfirmed) => {
      // Browsers can't detect an installed app, so they always open the store.
      if (isConfirmed)
        navigate('link', { url: isInstalled ? importLink(authenticatorKey) : authenticatorStore });
    });
  };
  const copyAndOpen = (field: 'username' | 'secret') => {
    keyboardDismiss();
    // Browsers can deny access to the clipboard.
    setStringAsync(authenticatorKey[field]).then(() => offerToOpen(field), toastError);
  };

  const showGuide = () =>
    appSheet.push({
      content: (
        <SheetContentWrap
          title={st('authenticator_step_key')}
          content={<SetupIllustration />}
          confirmButton={st('got_it_title')}
          onConfirm={appSheet.dismissAll}
        />
      ),
    });

  return (
    <VerifyLayout title={st('authenticator_bind_title')}>
      <GuideStep number={1} title={st('authenticator_step_app')}>
        <LinkButton
          text={st('authenticator_get_app')}
          onPress={() => navigate('link', { url: authenticatorStore })}
        />
      </GuideStep>
      <GuideStep number={2} title={st('authenticator_step_key')}>
        <LinkButton text={st('authenticator_guide')} onPress={showGuide} />
        <QrPicture text={scannedLink(authenticatorKey)} name={st('authenticator_qr')} />
        <CopyRow
          label={st('authenticator_account')}
          value={username}
          copyName={st('authenticator_copy_account')}
          isCopied={copied.username}
          onCopy={() => copyAndOpen('username')}
        />
        <CopyRow
          label={st('authenticator_key')}
          value={secret}
          copyName={st('authenticator_copy_key')}
          isCopied={copied.secret}
          onCopy={() => copyAndOpen('secret')}
        />
        <Text style={style.warning}>{st('authenticator_key_warning')}</Text>
      </GuideStep>
      <GuideStep number={3} title={st('authenticator_step_code')}>
        <FirstCodeForm key={rejectionCount} rejection={rejection} onCode={onCode} />
      </GuideStep>
    </VerifyLayout>
  );
};

const styles = createStyles((t) => ({
  warning: { ...font.label, color: t.colorWarning },
}));
