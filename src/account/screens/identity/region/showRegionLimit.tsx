import { DataReportTool } from '@/base/report/DataReportTool';
import { goBack, navigate } from '@/base/route/navigation';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { Constants } from '@/platform/build/constants';
import { IPLimitCountryView } from './IPLimitCountryView';
import { USRegionLimitType } from './USRegionLimitType';

// The form for identity verification isn't available in each country. There are three limits:
// - `kyc_level1_ip`: the user's IP address is in the US, which has its own edition of the app.
// - `kyc_level1_not_support`: the user has selected a country with its own edition.
// - `kyc_level1_forbidden`: the app isn't available in the selected country.

/** Called if the user wants to correct the form. "kycInfo" is the part to correct. */
type BackToForm = (part: 'kycInfo') => void;

/** Milliseconds until the page has closed and another app can open. */
const jumpDelay = 500;

const openUSEdition = () => navigate('link', { url: Constants.velkor_US_URL });
const reportJump = () => DataReportTool.reportJumpUSState(Constants.isIos ? 'jump_ios' : 'jump_android');

/**
 * Continues as the user has selected. `isConfirmed`: the user pressed "Open the US edition" or "Leave". The other button returns to
 * the form.
 */
const handleAnswer = (kind: USRegionLimitType, isConfirmed: boolean, backToForm: BackToForm) => {
  appSheet.dismissAll();
  // In the Dunra edition of the app, both buttons close the form.
  if (Constants.isDunra) {
    goBack();
    return;
  }
  const isIpLimit = kind === USRegionLimitType.kyc_level1_ip;
  if (!isConfirmed) {
    // The IP address isn't part of the form, so there is nothing to correct.
    if (isIpLimit) DataReportTool.reportJumpUSState('cancel');
    else backToForm('kycInfo');
    return;
  }
  if (kind === USRegionLimitType.kyc_level1_forbidden) {
    goBack();
    return;
  }
  if (isIpLimit) {
    goBack();
    reportJump();
    setTimeout(openUSEdition, jumpDelay);
    return;
  }
  openUSEdition();
  reportJump();
};

/**
 * If the US edition can't be opened, a country with its own edition counts as one where the app isn't available. For
 * `kyc_level1_ip`, the form has checked this already.
 */
const availableKindOf = (kind: USRegionLimitType) =>
  kind === USRegionLimitType.kyc_level1_not_support && (Constants.isDunra || !Constants.velkor_US_URL)
    ? USRegionLimitType.kyc_level1_forbidden
    : kind;

/** Explains why the user's country isn't supported, then continues as the user selects. */
export const showRegionLimit = (limit: USRegionLimitType, backToForm: BackToForm) => {
  const kind = availableKindOf(limit);
  openSheet(
    <IPLimitCountryView
      kind={kind}
      // The title names no country.
      region=""
      onConfirm={(isConfirmed) => handleAnswer(kind, isConfirmed, backToForm)}
    />,
    { dismissOnPanDown: false },
  );
};
