/*
 * Shows which device wants to sign in and lets the user approve it. Approval runs in a fixed
 * order: the button starts loading, the phone's screen lock is asked for, and only then is the
 * request sent. Success dismisses all sheets and shows a toast. A failure ends up in one of two
 * states, a readable error or an unknown outcome, and a single status line shows either of them
 * or, without a problem, a general warning.
 */
import ShieldAlert from 'lucide-react-native/icons/shield-alert';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { confirmQrCodeLogin, type WaitingDevice } from '@/account/qrSignIn/requests';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { isUnknown } from '@/change/change';
import { VButton, VButtonType } from '@/component/button/VButton';
import { ParamsList } from '@/component/row/ParamsList';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetScrollView } from '@/component/sheet/SheetScrollView';
import { ErrorText } from '@/component/text/ErrorText';
import { toast } from '@/component/toast/toast';
import { Constants } from '@/platform/build/constants';
import { confirmWithScreenLock } from '@/platform/proof/screenLock';
import { ScanIllustration } from './ScanIllustration';

interface Props {
  /** Id of the scanned code. */
  id: string;
  /**
   * Details of the device that shows the code. Each can be missing.
   */
  device: WaitingDevice;
}

/** Asks the user to confirm the sign-in of another device. */
export default function QRScanSheetView({ id, device }: Props) {
  const st = useStr();
  const theme = useTheme();
  const style = useStyle(styles);
  // True from the press until a failure or a refused unlock. After success it stays true, as the
  // sheet is dismissed.
  const [isConfirming, setConfirming] = useState(false);
  const [errorText, setErrorText] = useState<string>();
  /**
   * The response to an attempt was lost, so the other device may be signed in. This stays true: codes are valid once, so a later
   * "expired" can mean that the attempt has succeeded.
   */
  const [isOutcomeUnknown, setOutcomeUnknown] = useState(false);
  // Missing values are omitted by the list. If all three are missing, the card is left out as
  // well, since its padding and background would otherwise show as an empty box.
  const rows = [
    { title: st('qr_login_device'), value: device.device },
    { title: st('device_location'), value: device.location },
    { title: st('device_ip'), value: device.ip },
  ];

  // Chooses the text of the status line. An earlier problem is hidden during a new attempt.
  // Afterwards, the unknown outcome wins over `errorText`: if attempt 1 loses its response and
  // attempt 2 fails as expired, `errorText` is set, but the user still reads that the sign-in may
  // have gone through.
  const getProblem = () => {
    if (isConfirming) return undefined;
    return isOutcomeUnknown ? st('account_error_-99901') : errorText;
  };
  // Undefined means no problem. The icon's colour, the text's colour and the text itself all
  // depend on this one value, so they can't disagree.
  const problem = getProblem();
  const confirm = async () => {
    // Set before the screen lock appears, so the button is already loading while the user unlocks
    // the phone.
    setConfirming(true);
    setErrorText(undefined);
    // A rejected promise counts as a refusal, just like false. Nothing has been sent at this
    // point, so the button is simply released and no error is shown. An earlier unknown outcome
    // reappears.
    if (!(await confirmWithScreenLock(st('biometrics_auth_prompt')).catch(() => false))) {
      setConfirming(false);
      return;
    }
    // Must stay behind the check above, as this is what signs in the other device.
    confirmQrCodeLogin({ qrcode_id: id }).subscribe({
      next: () => {
        // Closes the sheet first, then reports the success in a toast, which doesn't depend on
        // this view.
        appSheet.dismissAll();
        toast(st('qr_login_done'));
      },
      error: (error: unknown) => {
        // Lets the user try again, whatever the error was.
        setConfirming(false);
        // An unknown outcome must not be shown as a failure, because the server may have accepted
        // the code.
        if (isUnknown(error)) setOutcomeUnknown(true);
        else setErrorText(AccountManager.parseQRLoginError(st, error));
      },
    });
  };

  return (
    <View style={style.sheet}>
      <View style={style.header}>
        <Text role="heading" style={style.title}>
          {st('qr_login_title')}
        </Text>
      </View>
      <SheetScrollView contentContainerStyle={style.body}>
        <ScanIllustration />
        <Text style={style.question}>{st('qr_login_question')}</Text>
        <Text style={style.tip}>{st('qr_login_tip')}</Text>
        {rows.some(({ value }) => value) && (
          <View style={style.card}>
            <ParamsList omitEmpty data={rows} />
          </View>
        )}
        <View style={style.status}>
          <ShieldAlert size={16} color={problem ? theme.error : theme.secondary} />
          <ErrorText
            isError={problem !== undefined}
            style={[style.statusText, problem !== undefined && { color: theme.error }]}
          >
            {problem ?? st('qr_login_warning')}
          </ErrorText>
        </View>
      </SheetScrollView>
      <View style={style.buttons}>
        <VButton
          block
          type={VButtonType.primary}
          text={st('qr_login_confirm')}
          loading={isConfirming}
          onPress={confirm}
        />
        <VButton
          block
          text={st('button_cancel')}
          onPress={appSheet.dismissAll}
          style={style.cancel}
          textStyle={{ color: theme.velkor }}
        />
      </View>
    </View>
  );
}

/**
 * The sheet fills its height, with the header and buttons outside the scroll view. The buttons
 * thus stay visible when long texts or large fonts make the body scroll.
 */
const styles = createStyles((t) => ({
  sheet: { flex: 1, backgroundColor: t.card, paddingBottom: Constants.bottomOffset },
  header: { minHeight: 48, justifyContent: 'center', paddingHorizontal: 24 },
  title: { ...font.title, fontWeight: '600', color: t.accent, textAlign: 'center' },
  body: { alignItems: 'center', paddingTop: 40, paddingHorizontal: 24 },
  question: {
    marginTop: 20,
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    textAlign: 'center',
  },
  tip: { marginTop: 4, ...font.tag, color: t.secondary, textAlign: 'center' },
  card: {
    alignSelf: 'stretch',
    marginTop: 38,
    paddingVertical: 8,
    paddingHorizontal: 16,
    borderRadius: corner.control,
    backgroundColor: t.isDark ? t.divider : t.bgSub,
  },
  status: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingVertical: 16 },
  statusText: { flexShrink: 1, ...font.label, color: t.secondary },
  buttons: { gap: 16, paddingHorizontal: 24 },
  cancel: { backgroundColor: 'transparent' },
}));
