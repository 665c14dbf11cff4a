import { useEffect, useState } from 'react';
import { accountInfo } from '@/account/state/accountInfo';
import { useAccountInfoInitialized } from '@/account/state/accountHooks';
import { letOutsideIn } from '@/base/route/outside';
import { loadTexts } from '@/base/texts/loadTexts';
import { lazyView } from '@/component/view/lazyView';
import { Constants } from '@/platform/constants';
import { openPages } from './pages';

/** What is offered beside the pages fails without a word: it comes again with the next start. */
const KYCTips = lazyView(
  async () => {
    const [tips] = await Promise.all([import('@/account/screens/guides/KYCTips'), loadTexts('app')]);
    return tips.default;
  },
  { name: 'KYCTips' },
);
const BiometricsOffer = lazyView(
  async () => {
    const offer = import('@/account/screens/biometrics/BiometricsOffer');
    const [{ default: Offer }] = await Promise.all([offer, loadTexts('app')]);
    return Offer;
  },
  { name: 'BiometricsOffer' },
);

const VersionOffer = lazyView(async () => (await import('./VersionOffer')).VersionOffer, {
  name: 'VersionOffer',
});

/** For whoever was signed in when the app started: a sign-in shows the same tips itself. */
const TipsAtStart = () => {
  const [isSignedIn] = useState(() => Boolean(accountInfo.read().userId));
  return isSignedIn && <KYCTips.View />;
};

/** Draws nothing: it holds what runs beside all pages. */
export const HooksHolderView = () => {
  const isAccountKnown = useAccountInfoInitialized();
  useEffect(() => {
    if (!isAccountKnown) return undefined;
    // Where the account was known first, the router stands only after this.
    const timer = setTimeout(() => letOutsideIn(openPages));
    return () => clearTimeout(timer);
  }, [isAccountKnown]);
  if (!isAccountKnown) return null;
  return (
    <>
      <VersionOffer.View />
      <TipsAtStart />
      {(Constants.isAndroid || Constants.isIos) && <BiometricsOffer.View />}
    </>
  );
};
