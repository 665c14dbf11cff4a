import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { USRegionLimitType } from './USRegionLimitType';

interface Props {
  kind: USRegionLimitType;
  /** Name of the country. Empty if unknown. */
  region: string;
  /** `true` if the user opens the other edition or gives up, `false` if the user stays or selects another country. */
  onConfirm: (isConfirmed: boolean) => void;
}

const textIds = {
  [USRegionLimitType.kyc_level1_ip]: {
    title: 'kyc_region_ip_title',
    text: 'kyc_region_ip_text',
    stay: 'kyc_region_stay',
    go: 'kyc_region_open_us',
  },
  [USRegionLimitType.kyc_level1_not_support]: {
    title: 'kyc_region_not_support_title',
    text: 'kyc_region_not_support_text',
    stay: 'kyc_region_other_country',
    go: 'kyc_region_open_us',
  },
  [USRegionLimitType.kyc_level1_forbidden]: {
    title: 'kyc_region_forbidden_title',
    text: 'kyc_region_forbidden_text',
    stay: 'kyc_region_other_country',
    go: 'kyc_region_leave',
  },
} as const;

/** Explains that the user's country has its own edition of the app, or none. Calls `onConfirm` only once. */
export const IPLimitCountryView = ({ kind, region, onConfirm }: Props) => {
  const st = useStr();
  const [isAnswered, setAnswered] = useState(false);
  const { title, text, stay, go } = textIds[kind];
  const confirmOnce = (isConfirmed: boolean) => () => {
    if (isAnswered) return;
    setAnswered(true);
    onConfirm(isConfirmed);
  };
  return (
    <SheetContentWrap
      title={region ? `${st(title)} (${region})` : st(title)}
      content={st(text)}
      cancelButton={st(stay)}
      onCancel={confirmOnce(false)}
      confirmButton={st(go)}
      onConfirm={confirmOnce(true)}
    />
  );
};
