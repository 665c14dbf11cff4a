// What sharing offers to the pages on which friends are invited.
export { getFastReferralLink, useReferralLink } from './links';
