/*
 * Shows the two environments as radio buttons and switches by storing the choice and restarting.
 * The view keeps no state of its own: what is marked as chosen comes from `Constants`, thus from
 * the environment that the running app uses.
 */
import { Pressable, Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { StorageUtils } from '@/network/store/StorageUtils';
import { Constants, environmentKey } from '@/platform/build/constants';
import { restart } from '@/platform/build/restart';

/**
 * These names are shown as they are and stored in lower case, so they must match the results of
 * `currentEnvironment`, or no button would be marked.
 */
const environments = ['Beta', 'Release'] as const;

const currentEnvironment = () => (Constants.useBetaApi ? 'Beta' : 'Release');

const choose = (environment: (typeof environments)[number]) => {
  // Stores `beta` or `release`. This has to come before the restart, which ends the running code.
  StorageUtils.setString(environmentKey, environment.toLowerCase());
  restart();
};

/**
 * Selects test or production servers, and restarts the app. Developer settings aren't translated: these texts mean "switch the
 * environment" and "the app then restarts".
 */
export const EnvSwitchView = () => {
  const style = useStyle(styles);
  const current = currentEnvironment();
  return (
    <View style={style.group} role="radiogroup">
      <Text style={style.title}>切换环境</Text>
      <Text style={style.tip}>切换后应用会重新启动</Text>
      {environments.map((environment) => {
        // Also guards the press below: choosing the environment already in use neither writes nor
        // restarts.
        const isChosen = environment === current;
        return (
          <Pressable
            key={environment}
            role="radio"
            aria-checked={isChosen}
            onPress={() => !isChosen && choose(environment)}
            style={style.line}
          >
            <View style={[style.ring, isChosen && style.chosenRing]} />
            <Text style={[style.name, isChosen && style.chosenName]}>{environment}</Text>
          </Pressable>
        );
      })}
    </View>
  );
};

/**
 * The ring becomes a radio button by its border alone: at a width of 5, a hole of 18 - 2 × 5 = 8
 * remains in the middle.
 */
const styles = createStyles((t) => ({
  group: { padding: 16 },
  title: { fontSize: 14, color: t.accent },
  tip: { fontSize: 12, color: t.secondary, marginTop: 4 },
  line: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  ring: { width: 18, height: 18, borderRadius: 9, borderWidth: 1, borderColor: t.secondarySub },
  chosenRing: { borderWidth: 5, borderColor: t.velkor },
  name: { fontSize: 14, fontWeight: '600', color: t.accent },
  chosenName: { color: t.velkor },
}));
