/*
 * Shows one translated sentence in which the names of three documents can be tapped. Each name
 * enters the translation as a placeholder, so a language can put them in any order.
 * `TextWithLinks` then gets the finished sentence with a map that holds the title and the action
 * for each placeholder.
 */
import { linkPlaceholder, TextWithLinks } from '@/account/screens/sign/components/TextWithLinks';
import { agreementTitles, openAgreement, RegisterTextBottomType } from '@/account/views/agreement';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

/** The terms that new users accept, with links. */
export const AgreementText = () => {
  const st = useStr();
  const style = useStyle(styles);
  const linkTo = (type: RegisterTextBottomType) => ({
    text: st(agreementTitles[type]),
    onPress: () => openAgreement(st, type),
  });
  // Placeholders are made from these values, but the map of links is keyed by the written names,
  // so value and name have to match.
  const { userAgreement, marginFacilityAgreement, privacyPolicy } = RegisterTextBottomType;
  return (
    <TextWithLinks
      text={st('sign_up_protocol', {
        userAgreement: linkPlaceholder(userAgreement),
        marginFacilityAgreement: linkPlaceholder(marginFacilityAgreement),
        privacyPolicy: linkPlaceholder(privacyPolicy),
      })}
      links={{
        userAgreement: linkTo(userAgreement),
        marginFacilityAgreement: linkTo(marginFacilityAgreement),
        privacyPolicy: linkTo(privacyPolicy),
      }}
      style={style.text}
      linkStyle={style.link}
    />
  );
};

const styles = createStyles((t) => ({
  text: { ...font.label, textAlign: 'center', color: t.secondary },
  link: { color: t.accent, textDecorationLine: 'underline' },
}));
