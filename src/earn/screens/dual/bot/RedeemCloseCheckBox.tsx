import { Options } from '@/component/choice/Options';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { stringEnum } from '@/network/stringEnum';

/** "redeem" closes a bot now, "close" at the end of its current investment. */
export const REDEEMDCLOSETYPE = stringEnum('redeem', 'close');
export type REDEEMDCLOSETYPE = keyof typeof REDEEMDCLOSETYPE;

interface Props {
  chosen: REDEEMDCLOSETYPE;
  onChoose: (type: REDEEMDCLOSETYPE) => void;
  /** Description of each option. */
  descriptions: Readonly<Record<REDEEMDCLOSETYPE, string>>;
}

/** Selects whether a bot closes now, or at the end of its current investment. */
export const RedeemCloseCheckBox = ({ chosen, onChoose, descriptions }: Props) => {
  const { st } = useDualTexts();
  return (
    <Options
      options={[
        { key: 'redeem', title: st('dual_bot_leave_now'), text: descriptions.redeem },
        { key: 'close', title: st('dual_bot_leave_later'), text: descriptions.close },
      ]}
      chosen={chosen}
      onChoose={onChoose}
    />
  );
};
