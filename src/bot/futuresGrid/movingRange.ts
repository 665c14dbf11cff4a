import { map } from 'rxjs';
import { defineRecord, texts } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { suggest, type SuggestionSubject } from './suggestions';

// A futures grid can move its price range with the price. The server suggests when and how.

const readMoving = defineRecord(
  texts(
    'moving_indicator_type',
    'moving_indicator_interval',
    'moving_indicator_param',
    'moving_trailing_up_param',
  ),
);
export const getMovingIndicatorParams = (query: SuggestionSubject) =>
  suggest('future_grid_v4/moving_indicator_params/', { ...query }, AuthType.Access).pipe(map(readMoving));

/** Parameters of a moving range, see `TrailingSettings`. Only moving averages of one-minute candles are supported. */
export const useFutureGridMoveIndicatorInfo = (suggestionQuery: SuggestionSubject, isActive: boolean) =>
  useQuery({
    enabled: isActive,
    key: ['futuresGridMoving', suggestionQuery],
    queryFn: () =>
      getMovingIndicatorParams(suggestionQuery).pipe(
        map((params) => {
          const { moving_indicator_type, moving_indicator_interval } = params;
          // The message isn't displayed: forms only show that the parameters are missing.
          if (moving_indicator_type !== 'sma' || moving_indicator_interval !== '1m') throw new Error('error');
          return {
            movingIndicatorType: moving_indicator_type,
            movingIndicatorInterval: moving_indicator_interval,
            movingIndicatorParam: params.moving_indicator_param,
            movingTrailingUpParam: params.moving_trailing_up_param,
          };
        }),
      ),
  });
