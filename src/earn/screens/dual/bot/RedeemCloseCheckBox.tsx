import { Options } from '@/component/choice/Options';
import { useDualWords } from '@/earn/screens/dual/useDualWords';
import { named } from '@/network/named';

export const REDEEMDCLOSETYPE = named('redeem', 'close');
export type REDEEMDCLOSETYPE = keyof typeof REDEEMDCLOSETYPE;

interface Props {
  chosen: REDEEMDCLOSETYPE;
  onChoose: (type: REDEEMDCLOSETYPE) => void;
  /** What each of them means, in a line. */
  about: Readonly<Record<REDEEMDCLOSETYPE, string>>;
}

/** Whether a bot ends at once, or with the investment that runs. */
export const RedeemCloseCheckBox = ({ chosen, onChoose, about }: Props) => {
  const { st } = useDualWords();
  return (
    <Options
      options={[
        { key: 'redeem', title: st('dual_bot_leave_now'), text: about.redeem },
        { key: 'close', title: st('dual_bot_leave_later'), text: about.close },
      ]}
      chosen={chosen}
      onChoose={onChoose}
    />
  );
};
