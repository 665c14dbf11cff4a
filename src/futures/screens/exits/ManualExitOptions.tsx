import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { exitModes } from '@/futures/exits/exitModes';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import type { ExitProps } from './ExitInput';
import { OrderTypeDropMenu, PriceTypeDropMenu } from './triggerMenus';

/** In manual trading, selects the price to watch, and the order that is placed when it reaches the exit. */
export const ManualExitOptions = ({ exit, positionToExit, onChange }: ExitProps) => {
  const st = useStr();
  const { mode, watched = 'LASTPRICE', limit } = exit;
  return (
    <>
      <View style={{ flexDirection: 'row', justifyContent: 'space-between' }}>
        <PriceTypeDropMenu
          type={watched}
          onChangeType={(type) => {
            onChange({ watched: type });
            // Also becomes the default for new exits.
            SetAppPreferences(exitModes[mode].preferences.watched, type);
          }}
        />
        <OrderTypeDropMenu
          type={limit === undefined ? 'market' : 'limit'}
          // With `isLimitAtTrigger`, the form sets `limit` to the price that triggers the exit, until the user enters another.
          onChangeType={(type) => onChange({ limit: undefined, isLimitAtTrigger: type === 'limit' })}
        />
      </View>
      {limit !== undefined && (
        <PriceInput
          symbol={positionToExit.symbol}
          label={st('exits_limit_price')}
          value={limit}
          onTextChanged={(price) => onChange({ limit: price, isLimitAtTrigger: false })}
        />
      )}
    </>
  );
};
