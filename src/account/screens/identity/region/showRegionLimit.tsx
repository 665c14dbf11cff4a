import { DataReportTool } from '@/base/report/DataReportTool';
import { goBack, navigate } from '@/base/route/navigation';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { Constants } from '@/platform/build/constants';
import { IPLimitCountryView } from './IPLimitCountryView';
import { USRegionLimitType } from './USRegionLimitType';

// The form for identity verification isn't available to everyone. There are three limits:
// - `kyc_level1_ip`: the user is in the US, according to the IP address. Users there need the US edition of the app.
// - `kyc_level1_not_support`: the user has selected the US in the form.
// - `kyc_level1_forbidden`: the user has selected a country without any edition of the app.

/** Called if the user wants to correct the form. "kycInfo" is the part to correct. */
type BackToForm = (part: 'kycInfo') => void;

/** Milliseconds until the page has closed and another app can open. */
const jumpDelay = 500;

const openUSEdition = () => navigate('link', { url: Constants.velkor_US_URL });
const reportJump = () => DataReportTool.reportJumpUSState(Constants.isIos ? 'jump_ios' : 'jump_android');

/** Actions for the two buttons of the sheet: `confirm` for "Open the US edition" or "Leave", `stay` for the other one. */
const buttonActionsOf = (kind: USRegionLimitType, backToForm: BackToForm) => {
  // In the sister edition of the app (`isDunra`), both buttons close the form.
  if (Constants.isDunra) return { confirm: goBack, stay: goBack };
  const correctCountry = () => backToForm('kycInfo');
  const actions = {
    [USRegionLimitType.kyc_level1_ip]: {
      confirm: () => {
        goBack();
        reportJump();
        setTimeout(openUSEdition, jumpDelay);
      },
      stay: () => DataReportTool.reportJumpUSState('cancel'),
    },
    [USRegionLimitType.kyc_level1_not_support]: {
      // The form stays open, as the user may return and select another country.
      confirm: () => {
        openUSEdition();
        reportJump();
      },
      stay: correctCountry,
    },
    [USRegionLimitType.kyc_level1_forbidden]: { confirm: goBack, stay: correctCountry },
  };
  return actions[kind];
};

/** Explains why the form isn't available, then continues as the user selects. */
export const showRegionLimit = (limit: USRegionLimitType, backToForm: BackToForm) => {
  const canOpenUSEdition = !Constants.isDunra && Boolean(Constants.velkor_US_URL);
  // The sheet then offers to leave, instead of opening the US edition. For `kyc_level1_ip`, the form has already checked this.
  const isUSForbidden = limit === USRegionLimitType.kyc_level1_not_support && !canOpenUSEdition;
  const kind = isUSForbidden ? USRegionLimitType.kyc_level1_forbidden : limit;
  openSheet(
    <IPLimitCountryView
      kind={kind}
      // The title names no country.
      region=""
      onConfirm={(isConfirmed) => {
        const { confirm, stay } = buttonActionsOf(kind, backToForm);
        appSheet.dismissAll();
        if (isConfirmed) confirm();
        else stay();
      }}
    />,
    { dismissOnPanDown: false },
  );
};
