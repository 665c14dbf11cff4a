import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { type ReactNode, use, useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { StopLossRequestContext } from './stopLossRequest';

interface Props {
  children: ReactNode;
  /** Keeps the section open while it contains settings that will be sent. */
  isSet: boolean;
}

/** Collapsible section for optional settings. */
export const AdvancedSettings = ({ children, isSet }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const { secondary } = useTheme();
  const [isExpanded, setExpanded] = useState(false);
  // From the confirmation of a bot, the user can go back to its stop-loss. This field is in here, so the section expands.
  if (use(StopLossRequestContext).isPending && !isExpanded) setExpanded(true);
  const isVisible = isExpanded || isSet;
  const Arrow = isVisible ? ChevronUp : ChevronDown;
  return (
    <View>
      <TouchableOpacity
        role="button"
        aria-expanded={isVisible}
        disabled={isSet}
        onPress={() => setExpanded(!isExpanded)}
        style={style.header}
      >
        <Text style={style.title}>{st('bot_create_advanced')}</Text>
        {!isSet && <Arrow size={20} color={secondary} />}
      </TouchableOpacity>
      {isVisible && <View style={style.fields}>{children}</View>}
    </View>
  );
};

const styles = createStyles((t) => ({
  header: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  fields: { gap: 12 },
}));
