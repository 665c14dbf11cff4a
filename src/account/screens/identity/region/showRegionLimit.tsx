import { DataReportTool } from '@/base/report/DataReportTool';
import { goBack, navigate } from '@/base/route/navigation';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { Constants } from '@/platform/build/constants';
import { IPLimitCountryView } from './IPLimitCountryView';
import { USRegionLimitType } from './USRegionLimitType';

/** Called if the user wants to correct the form. "kycInfo" is the part to correct. */
type BackToForm = (part: 'kycInfo') => void;

/** Milliseconds until the page has closed and another app can open. */
const jumpDelay = 500;

const openUSEdition = () => navigate('link', { url: Constants.velkor_US_URL });
const reportJump = () => DataReportTool.reportJumpUSState(Constants.isIos ? 'jump_ios' : 'jump_android');

/**
 * `isConfirmed`: the user pressed "Open the US edition" or "Leave". The other button returns to the form, where `backToForm`
 * clears the country. It isn't called for `kyc_level1_ip`, as that limit results from the IP address, not from the form.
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
    if (isIpLimit) DataReportTool.reportJumpUSState('cancel');
    else backToForm('kycInfo');
    return;
  }
  if (isIpLimit) {
    goBack();
    reportJump();
    setTimeout(openUSEdition, jumpDelay);
  } else if (kind === USRegionLimitType.kyc_level1_not_support) {
    openUSEdition();
    reportJump();
  } else goBack();
};

/**
 * For a country with its own edition of the app (`not_support`): if the US edition can't be opened, the country counts as one
 * without an edition (`forbidden`). For `kyc_level1_ip`, the form has checked this already.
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
