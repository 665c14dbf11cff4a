import { goBack, navigate } from '@/base/route/navigation';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { DataReportTool } from '@/network/report/DataReportTool';
import { Constants } from '@/platform/build/constants';
import { IPLimitCountryView } from './IPLimitCountryView';
import { USRegionLimitType } from './USRegionLimitType';

/** The user would rather correct the form; "kycInfo" names what is to be corrected. */
type BackToForm = (part: 'kycInfo') => void;

/** Long enough for the page to be gone before another app opens. */
const jumpDelay = 500;

const openUSEdition = () => navigate('link', { url: Constants.velkor_US_URL });
const reportJump = () => DataReportTool.reportJumpUSState(Constants.isIos ? 'jump_ios' : 'jump_android');

const follow = (kind: USRegionLimitType, isConfirmed: boolean, backToForm: BackToForm) => {
  appSheet.dismissAll();
  if (Constants.isDunra) goBack();
  else if (kind === USRegionLimitType.kyc_level1_ip) {
    if (!isConfirmed) {
      DataReportTool.reportJumpUSState('cancel');
      return;
    }
    goBack();
    reportJump();
    setTimeout(openUSEdition, jumpDelay);
  } else if (!isConfirmed) backToForm('kycInfo');
  else if (kind === USRegionLimitType.kyc_level1_not_support) {
    openUSEdition();
    reportJump();
  } else goBack();
};

/** An edition without an address is none that could be promised. */
const offeredNow = (kind: USRegionLimitType) =>
  kind === USRegionLimitType.kyc_level1_not_support && !Constants.velkor_US_URL
    ? USRegionLimitType.kyc_level1_forbidden
    : kind;

/** Tells why the user's country stands in the way, and goes where the user wants to go from there. */
export const showRegionLimit = (limit: USRegionLimitType, backToForm: BackToForm) => {
  const kind = offeredNow(limit);
  openSheet(
    <IPLimitCountryView
      kind={kind}
      region=""
      onConfirm={(isConfirmed) => follow(kind, isConfirmed, backToForm)}
    />,
    [406],
    { dismissOnPanDown: false },
  );
};
