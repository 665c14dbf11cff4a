/*
 * Shows a full-screen page on which the user picks the outcome of an identity check. Pass and
 * reject are first sent to the server by `reportToSandbox`, and `onEnd` gets the matching result
 * only once that request has succeeded. Cancel and the back button end the page without telling
 * the server anything.
 */
import ScanFace from 'lucide-react-native/icons/scan-face';
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { centredText, centredTitle } from '@/account/views/centredTexts';
import { RoundIcon } from '@/account/views/RoundIcon';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { showErrorToast } from '@/component/toast/toast';
import { onBackButton } from '@/platform/page/backButton';
import { reportToSandbox } from './reportToSandbox';

/** In the format of the identity service. */
export interface IdentityResult {
  /**
   * `launchSNSMobileSDK` counts a check as passed if `status` is "Approved" or the answer is
   * "GREEN"; other combinations end as cancelled.
   */
  status: string;
  actionResult?: { answer: string };
}

interface Props {
  accessToken: string;
  onEnd: (result: IdentityResult) => void;
}

/**
 * Has no `actionResult`, so `launchSNSMobileSDK` takes it for a check that the user has left.
 */
const canceledResult: IdentityResult = { status: 'Initial' };

/** Replaces the identity service's own pages in the sandbox. */
export const SandboxIdentityPage = ({ accessToken, onEnd }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { top, bottom } = useSafeAreaInsets();
  const [isBusy, setBusy] = useState(false);

  // Depends on `onEnd`, so that a back press calls the callback of the latest render.
  useEffect(
    () =>
      onBackButton(() => {
        onEnd(canceledResult);
        return true;
      }),
    [onEnd],
  );

  // Returns the press handler, so calling it while rendering sends nothing yet.
  const submitResult = (isPassed: boolean) => () => {
    // Disables all three buttons while the request runs. After a success they stay disabled, as
    // `onEnd` closes the page.
    setBusy(true);
    reportToSandbox(accessToken, isPassed).subscribe({
      next: () =>
        onEnd({
          status: isPassed ? 'Approved' : 'FinallyRejected',
          actionResult: { answer: isPassed ? 'GREEN' : 'RED' },
        }),
      // The page stays open after a failure, so the user can choose again or cancel.
      error: (error: unknown) => {
        setBusy(false);
        showErrorToast(error);
      },
    });
  };

  return (
    <View role="dialog" aria-modal style={[style.page, { paddingTop: top, paddingBottom: bottom + 16 }]}>
      <View style={style.middle}>
        <RoundIcon icon={ScanFace} />
        <Text role="heading" style={style.title}>
          {st('sandbox_identity_title')}
        </Text>
        <Text style={style.text}>{st('sandbox_identity_text')}</Text>
      </View>
      <VButton
        type={VButtonType.primary}
        text={st('sandbox_identity_pass')}
        disabled={isBusy}
        onPress={submitResult(true)}
      />
      <VButton text={st('sandbox_identity_reject')} disabled={isBusy} onPress={submitResult(false)} />
      <VButton text={st('button_cancel')} disabled={isBusy} onPress={() => onEnd(canceledResult)} />
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { ...StyleSheet.absoluteFill, gap: 12, paddingHorizontal: 16, backgroundColor: t.bg },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12 },
  title: centredTitle(t),
  text: centredText(t),
}));
