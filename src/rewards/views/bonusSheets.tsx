import { accountInfo } from '@/account/state/accountInfo';
import { GotoSignPage } from '@/account/state/signNavigation';
import { navigateTo } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { presentInSheet } from '@/component/alert/presenters';
import { runAndCloseSheets, showDialog } from '@/component/alert/showQuestion';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';

// Sheets for bonuses that any page can open. Their code is loaded at the first tap.

/** The page from which a sheet was opened. `routeParams` open the sheet again after a sign-in. */
interface OrgRouteInfo {
  routeName: string;
  routeParams?: object;
}

const signInFrom = ({ routeName, routeParams }: OrgRouteInfo) =>
  GotoSignPage({ params: { signSuccessCallback: () => navigateTo(routeName, routeParams) } });

interface Registration {
  task_id: string;
  orgRouteInfo: OrgRouteInfo;
}

/** Opens the sheet for taking part in a task, which earns a bonus. The sheet itself asks guests to sign in. */
export const showRegisterSheet = ({ task_id, orgRouteInfo }: Registration) =>
  openLazySheet(() => import('@/rewards/screens/bonuses/RegisterSheet'), {
    task_id,
    onClaim: (bonus_id: string) => showClaimSheet({ bonus_id, orgRouteInfo }),
    onSignIn: () => signInFrom(orgRouteInfo),
  });

interface Claim {
  bonus_id: string;
  orgRouteInfo: OrgRouteInfo;
}

/** Opens the sheet with the state of a bonus and its next step, such as claiming it. Guests are asked to sign in first. */
export const showClaimSheet = ({ bonus_id, orgRouteInfo }: Claim) => {
  if (accountInfo.read().userId) {
    const onRegister = (task_id: string) => showRegisterSheet({ task_id, orgRouteInfo });
    openLazySheet(() => import('@/rewards/screens/bonuses/ClaimSheet'), { bonus_id, onRegister });
    return;
  }
  const signIn = () => signInFrom(orgRouteInfo);
  showDialog(presentInSheet(), ({ answerWith, close }) => (
    <SheetFrame
      title={$st('bonus_task_register_login')}
      actions={[
        { text: $st('button_cancel'), onPress: close },
        {
          text: $st('transaction_export_goto_sign_in'),
          // `answerWith` closes this dialog, and `showDialog` then calls `signIn`.
          onPress: runAndCloseSheets(answerWith(signIn)),
        },
      ]}
    >
      {$st('bonus_claim_login_content')}
    </SheetFrame>
  ));
};
