import { Text } from 'react-native';
import { agreementTitles, openAgreement } from '@/account/views/agreement';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { VButtonType } from '@/component/button/VButton';
import { LinkButton } from '@/component/form/LinkButton';
import { SheetFrame } from '@/component/sheet/SheetFrame';

interface Props {
  onAgree: () => void;
  onCancel: () => void;
}

const AgreementSheet = ({ onAgree, onCancel }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const read = () => {
    // The policy opens on a page, which this sheet would cover. The user is asked again with the next attempt.
    onCancel();
    openAgreement(st, 'privacyPolicy');
  };
  return (
    <SheetFrame
      title={st('bank_agree_title')}
      actions={[
        { text: st('button_cancel'), type: VButtonType.default, onPress: onCancel },
        { text: st('bank_agree'), onPress: onAgree },
      ]}
    >
      <Text style={style.text}>{st('bank_agree_text')}</Text>
      <LinkButton text={st(agreementTitles.privacyPolicy)} onPress={read} />
    </SheetFrame>
  );
};

/** Asks the user to agree that personal data is sent to the bank. Emits true, or nothing if the user doesn't agree. */
export const askAgreement = () =>
  showQuestion<true>(presentInSheet(), ({ answerWith, close }) => (
    <AgreementSheet onAgree={answerWith(true)} onCancel={close} />
  ));

const styles = createStyles((t) => ({
  text: { ...font.body, color: t.secondary },
}));
