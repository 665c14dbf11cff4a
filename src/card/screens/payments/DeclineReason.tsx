/*
 * Shows why a payment was declined and, for payments marked with a country restriction, a link to
 * a web page about it. The two parts are independent: either can appear alone, and nothing is
 * drawn if neither applies. The reason comes with the payment in `reason_map`, whereas the link's
 * label and path come from the app's translations.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { CardPayment } from '@/card/paymentTerms';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { toOptionalText } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';

/** Reason why a payment was declined, in the user's language or in English. */
export const DeclineReason = ({ payment }: { payment: CardPayment }) => {
  const st = useStr();
  const style = useStyle(styles);
  const locale = useLocale();
  const { reason_map, restricted_country_reason } = payment;
  // `??` turns to the `en` entry only if the one for the user's locale yields undefined or null.
  const reason = toOptionalText(reason_map[locale]) ?? toOptionalText(reason_map.en);
  // The field only marks such payments: a web page explains the restriction.
  const isCountryRestricted = restricted_country_reason !== undefined;
  // Without this check, a payment with neither part would leave an empty padded box on the page.
  if (!reason && !isCountryRestricted) return null;
  // The address is put together on press, so the web host is the one configured at that moment.
  const openCountries = () =>
    navigate('webview', {
      // This text is the path of a web page.
      url: `${getHostConfig().webHost}/${st('pay_card_sunrate_country_not_support_web_url')}`,
      title: st('pay_card_visa_faq_country_not_support'),
    });
  return (
    <View style={style.box}>
      {reason !== undefined && <Text style={style.text}>{reason}</Text>}
      {isCountryRestricted && (
        <TouchableOpacity role="link" hitSlop={12} onPress={openCountries}>
          <Text style={[style.text, style.link]}>{st('pay_card_visa_faq_country_not_support')}</Text>
        </TouchableOpacity>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  box: { gap: 8, padding: 12, borderRadius: corner.card, backgroundColor: t.bgSub },
  text: { ...font.body, color: t.accent },
  link: { textDecorationLine: 'underline' },
}));
