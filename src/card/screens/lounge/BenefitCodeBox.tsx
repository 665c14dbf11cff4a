/*
 * Displays the code for a lounge, with buttons to copy and to hide it, and adds the expiry and a
 * link if the code has them. It keeps no state: the parent supplies the code and decides what
 * happens on `onHide`. Colours come from the constant `gold` palette instead of the theme, so the
 * styles can be a plain style sheet.
 */
import Copy from 'lucide-react-native/icons/copy';
import { StyleSheet, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import type { BenefitCode } from '@/card/benefitTerms';
import { gold } from '@/card/views/gold/gold';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { Commons } from '@/component/link/Commons';
import { copyText } from '@/component/toast/copyText';
import { useDateFormatter } from '@/network/date/DateFormatter';

interface Props {
  /**
   * `expire_at` and `url` may be undefined. The text or link that needs them is then left out.
   */
  code: BenefitCode;
  /**
   * Called when the hide button is pressed. The box stays visible until the parent stops rendering
   * it.
   */
  onHide: () => void;
}

/** Code for the entrance of a lounge. */
export const BenefitCodeBox = ({ code: { redeem_code, expire_at, url }, onHide }: Props) => {
  const st = useStr();
  // Fetched even for codes without an expiry, since hooks can't be called conditionally.
  const { year_minute } = useDateFormatter();
  return (
    <View style={styles.box}>
      <Text style={styles.quiet}>{st('card_lounge_code')}</Text>
      <View style={styles.row}>
        <Text selectable style={styles.code}>
          {redeem_code}
        </Text>
        <TouchableOpacity
          aria-label={st('card_lounge_code_copy')}
          onPress={() => copyText(redeem_code)}
          style={styles.copy}
        >
          <Copy size={20} color={gold.title} />
        </TouchableOpacity>
      </View>
      {expire_at !== undefined && (
        <Text style={styles.quiet}>{st('card_lounge_code_until', { date: year_minute(expire_at) })}</Text>
      )}
      <View style={styles.links}>
        {url !== undefined && (
          <TouchableOpacity role="link" onPress={() => Commons.openURL(url)} style={styles.link}>
            <Text style={styles.linkText}>{st('card_lounge_find')}</Text>
          </TouchableOpacity>
        )}
        <TouchableOpacity onPress={onHide} style={styles.link}>
          <Text style={styles.linkText}>{st('card_details_hide')}</Text>
        </TouchableOpacity>
      </View>
    </View>
  );
};

/**
 * The copy button and the links are at least 44 high, which makes them easier to hit than the icon
 * of 20 or the small text alone. `flex: 1` gives the code the width beside the button, so a long
 * one doesn't push the button out. Links that don't fit next to each other wrap onto a second
 * line.
 */
const styles = StyleSheet.create({
  box: { gap: 4 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  quiet: { ...font.label, color: gold.quiet },
  code: { flex: 1, ...font.title, fontWeight: '600', letterSpacing: 1, color: gold.text },
  copy: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  links: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24 },
  link: { minHeight: 44, justifyContent: 'center' },
  linkText: { fontSize: 14, fontWeight: '600', color: gold.title },
});
