/*
 * Checks the given password against each entry of `passwordRules` and renders one line per rule,
 * in the order of that list. It keeps no state: the result is computed again at each render, so it
 * follows the text as the parent passes it.
 */
import Circle from 'lucide-react-native/icons/circle';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import { Text, View } from 'react-native';
import { useAppStyle } from '@/account/screens/sign/components/useAppStyle';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { passwordRules } from './passwordRules';

/** Shows which rules the password meets. */
export const PasswordRuleList = ({ password }: { password: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const shared = useAppStyle();
  const theme = useTheme();
  return (
    <View role="list" style={style.list}>
      {passwordRules.map(({ text, isMet }) => {
        // The empty password is checked like any other.
        const isRuleMet = isMet(password);
        const Icon = isRuleMet ? CircleCheck : Circle;
        // The icon and the colour can't be heard, so the label gives screen readers the state in
        // words after the rule.
        const state = isRuleMet ? st('password_rule_met') : st('password_rule_open');
        return (
          <View key={text} role="listitem" aria-label={`${st(text)}: ${state}`} style={style.rule}>
            <Icon size={16} color={isRuleMet ? theme.accent : theme.secondary} />
            <Text style={[shared.textContent, isRuleMet && style.met]}>{st(text)}</Text>
          </View>
        );
      })}
    </View>
  );
};

/**
 * `met` comes after the shared text style in the array and therefore overrides its colour.
 */
const styles = createStyles((t) => ({
  list: { gap: 8 },
  rule: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  met: { color: t.accent },
}));
