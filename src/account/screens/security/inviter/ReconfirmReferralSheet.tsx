/*
 * Shows a referral code with an explanation, in one of two modes that depend on the route
 * parameters. With a `code`, the button sends it: success closes the sheet through the context's
 * `dismiss`, and failure returns to the `editReferrals` page with the error text. Without one, the
 * page shows the `inviteCode` from the context, and its button just closes the sheet. While a
 * request is pending, `isBusy` blocks the button, the pencil and the step back to the field.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import ExternalLink from 'lucide-react-native/icons/external-link';
import Pencil from 'lucide-react-native/icons/pencil';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { useSheetBack } from '@/component/sheet/useSheetBack';
import { toast } from '@/component/toast/toast';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { ReferralPage } from './ReferralPage';
import { useReferralSheetModalAction } from './ReferralSheetModalActionContext';
import type { ReferralsSheetParams } from './ReferralsSheetRouterName';

type Props = NativeStackScreenProps<ReferralsSheetParams, 'reconfirmReferrals'>;

/** Explains what an inviter is. Shown before the user confirms the code, and later for an existing inviter. */
export const ReconfirmReferralSheet = ({ navigation, route }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, secondary } = useTheme();
  const { inviteCode, dismiss } = useReferralSheetModalAction();
  // The entered code. Undefined if the user already has an inviter, whose code is `inviteCode`.
  const code = route.params?.code;
  const [isBusy, setBusy] = useState(false);

  // The page with the field is still mounted below this one, so `popTo` returns to it with the
  // typed text in place.
  const editCode = () => navigation.popTo('editReferrals');
  // Going back returns to the field for the code. For an existing inviter, and while the request is pending, it closes the sheet.
  useSheetBack(code === undefined || isBusy ? undefined : editCode);

  // Sends the code. `isBusy` is set before the request starts, so a second tap can't send it
  // twice.
  const bindInviter = (entered: string) => {
    setBusy(true);
    ProgressHud.show();
    AccountManager.velkorInviteObservable(entered).subscribe({
      next: () => {
        ProgressHud.dismiss();
        toast(st('inviter_bound'));
        // `isBusy` stays true here, so the button remains disabled while the sheet closes.
        dismiss();
      },
      error: (error: unknown) => {
        ProgressHud.dismiss();
        setBusy(false);
        const errorText = AccountManager.parseInviteError(st, error);
        // Each failure passes a new params object. `EditReferralSheet` compares params by
        // identity, so it shows the error again even if the same code is rejected twice with the
        // same text.
        navigation.popTo('editReferrals', { code: entered, rejection: errorText });
      },
    });
  };

  // `EditReferralSheet` never passes an empty code, so the checks for a truthy `code` and for
  // `undefined` choose the same mode.
  return (
    <ReferralPage
      title={st(code ? 'inviter_confirm_title' : 'inviter_known_title')}
      button={st(code ? 'inviter_confirm' : 'got_it_title')}
      isDisabled={isBusy}
      onPress={() => (code ? bindInviter(code) : dismiss())}
    >
      <View style={style.code}>
        <Text style={style.label}>{st('inviter_code')}</Text>
        <Text selectable style={style.value}>
          {code ?? inviteCode}
        </Text>
        {code !== undefined && (
          <TouchableOpacity
            aria-label={st('account_security_change')}
            disabled={isBusy}
            onPress={editCode}
            style={style.edit}
          >
            <Pencil size={16} color={secondary} />
          </TouchableOpacity>
        )}
      </View>
      <Text style={style.text}>{st('inviter_meaning')}</Text>
      <Text style={style.hint}>{st('inviter_stays')}</Text>
      <TouchableOpacity
        role="link"
        onPress={() => navigate('link', { url: `${getHostConfig().webHost}/terms` })}
        style={style.rules}
      >
        <CircleCheck size={16} color={accent} />
        <Text style={style.rulesText}>{st('inviter_rules')}</Text>
        <ExternalLink size={16} color={accent} />
      </TouchableOpacity>
    </ReferralPage>
  );
};

/**
 * The pencil's touch area is 44 wide, but its margins of -14 on both sides leave 44 - 28 = 16 in
 * the row, exactly the icon's size. The hint's margin of -8 halves the gap of 16 that
 * `ReferralPage` puts between its children, which ties the hint to the text above it.
 */
const styles = createStyles((t) => ({
  code: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    borderRadius: corner.card,
    backgroundColor: t.fill,
  },
  label: { flexGrow: 1, ...font.body, color: t.secondary },
  value: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  edit: { width: 44, height: 44, marginHorizontal: -14, alignItems: 'center', justifyContent: 'center' },
  text: { ...font.body, color: t.accent },
  hint: { marginTop: -8, ...font.label, color: t.secondary },
  rules: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  rulesText: { flexShrink: 1, ...font.body, color: t.accent },
}));
