import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { useQuery } from '@/network/query/useQuery';
import { calcTravelRuleCoinWithdrawThreshold, travelRuleThreshold } from '@/wallet/travelRule/travelRule';
import { useTravelRuleName } from '@/wallet/views/travelRule/useTravelRuleName';

/**
 * The user's name, and the amount from which deposits require it. The travel rule demands this: larger transfers between exchanges
 * must include the names of sender and receiver.
 */
export const TravelRuleSection = ({ coin }: { coin: string }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // `name` is empty if the user hasn't entered it yet, and undefined while loading.
  const { name, edit } = useTravelRuleName();
  const { data: threshold } = useQuery(travelRuleThreshold(coin));
  // In this text, `<style>` tags surround the parts to highlight.
  const limit = st('travel_rule_deposit_limit', {
    limit_krw: num(threshold?.exceed_threshold_krw || Number.NaN),
    // Despite the name of the parameter, this amount is in `coin` and includes its name.
    limit_usdt: calcTravelRuleCoinWithdrawThreshold(num, coin, threshold),
    limit_coin: coin,
  });
  return (
    <View style={style.section}>
      <View style={style.line}>
        <Text role="heading" style={style.title}>
          {st('travel_rule_beneficiary_name')}
        </Text>
        {name && (
          <TouchableOpacity hitSlop={12} onPress={edit}>
            <Text style={style.modify}>{st('button_modify')}</Text>
          </TouchableOpacity>
        )}
      </View>
      {name && <Text style={style.name}>{name}</Text>}
      {name === '' && <VButton text={`+ ${st('travel_rule_enter_name')}`} onPress={edit} block />}
      <Text style={style.limit}>
        {limit.split(/<\/?style>/).map((part, index) => (
          <Text key={part} style={index % 2 === 1 && style.strong}>
            {part}
          </Text>
        ))}
      </Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  section: { marginTop: 16, gap: 8 },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  title: { flexShrink: 1, ...font.body, color: t.secondary },
  modify: { ...font.body, fontWeight: '600', color: t.accent },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  limit: { ...font.label, color: t.secondary },
  strong: { color: t.accent },
}));
