/*
 * Shows a short text about the rebate rules and opens the full rules in the `webview` page, under
 * the same title as the tab.
 */
import ExternalLink from 'lucide-react-native/icons/external-link';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { getHostConfig } from '@/network/host/HostConfigManager';

/** Summary of the rules for rebates, with a link to all of them (`button_transactions`). Each language has its own page. */
export const RebateRules = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { velkor } = useTheme();
  // The address is put together on each tap, from the host configured at that moment and a path
  // from the translations. Nothing is inserted between the two, so the slash has to come from one
  // of them, and each translation must supply a path.
  const openRules = () =>
    navigate('webview', {
      url: getHostConfig().webHost + st('rebate_rules_url'),
      title: st('rebate_tab_rules'),
    });
  return (
    <View style={style.rules}>
      <Text style={style.text}>{st('rebate_rules_desc_text')}</Text>
      <TouchableOpacity role="link" onPress={openRules} style={style.link}>
        <Text style={style.linkText}>{st('button_transactions')}</Text>
        <ExternalLink size={15} color={velkor} />
      </TouchableOpacity>
    </View>
  );
};

/**
 * `alignSelf` keeps the link as wide as its content, so a tap on the empty space beside it doesn't
 * open the rules.
 */
const styles = createStyles((t) => ({
  rules: { paddingHorizontal: 16 },
  text: { ...font.body, color: t.accentSub },
  link: { minHeight: 48, flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 4 },
  linkText: { ...font.body, fontWeight: '600', color: t.velkor },
}));
