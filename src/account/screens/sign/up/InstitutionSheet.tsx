/*
 * Content of the sheet that `InstitutionEntry` loads on demand, which is why the component is a
 * default export. It joins a translated guide, in which the email address can be tapped to copy
 * it, with a row that starts the download of the forms. The confirm button only calls `onClose`,
 * so closing is left to whoever opened the sheet.
 */
import Paperclip from 'lucide-react-native/icons/paperclip';
import { Text } from 'react-native';
import { linkPlaceholder, TextWithLinks } from '@/account/screens/sign/components/TextWithLinks';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { copyInstitutionEmail, downloadInstitutionForms, institutionEmail } from './institution';

/** Explains how companies open an account: with forms that they send by email. */
export default function InstitutionSheet({ onClose }: { onClose: () => void }) {
  const st = useStr();
  const style = useStyle(styles);
  // The icon takes its colour as a prop and can't get it from the style sheet, so the theme is
  // needed beside `style`.
  const theme = useTheme();
  // The text contains the address twice.
  const email = { text: institutionEmail, onPress: () => void copyInstitutionEmail() };
  return (
    <SheetContentWrap
      title={st('institution_guide_title')}
      content={
        <>
          <TextWithLinks
            text={st('institution_guide_1', {
              email1: linkPlaceholder('email1'),
              email2: linkPlaceholder('email2'),
            })}
            links={{ email1: email, email2: email }}
            style={style.text}
          />
          <TouchableOpacity
            role="link"
            onPress={() => void downloadInstitutionForms()}
            style={style.download}
          >
            <Paperclip size={20} color={theme.link} />
            <Text style={style.downloadText}>{st('institution_download')}</Text>
          </TouchableOpacity>
        </>
      }
      confirmButton={st('button_done')}
      onConfirm={onClose}
    />
  );
}

/**
 * `flexShrink` lets a long translation wrap beside the icon instead of pushing past the edge of
 * the row. The minimum height keeps the row easy to tap when the text is a single line.
 */
const styles = createStyles((t) => ({
  text: { ...font.body, color: t.accent },
  download: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8, marginTop: 12 },
  downloadText: { flexShrink: 1, ...font.body, color: t.link },
}));
