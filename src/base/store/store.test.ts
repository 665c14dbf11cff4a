/*
 * Defines two slices that react to the same action and checks that bad data affects neither, and
 * that both accept the next valid action.
 */
import { expect, test } from 'vitest';
import { actionName, defineSlice, dispatch, isAction } from './store';

test('an error in a reducer leaves all slices unchanged and working', () => {
  const nameChanged = actionName<{ name?: string }>('test_took');
  const upper = defineSlice('upper', 'A', (state, action) =>
    // Throws without a name.
    isAction(action, nameChanged) ? (action.data.name as string).toUpperCase() : state,
  );
  const plain = defineSlice<string | undefined | null>('plain', null, (state, action) =>
    isAction(action, nameChanged) ? action.data.name : state,
  );
  dispatch(nameChanged, { name: 'b' });
  expect([upper.read(), plain.read()]).toEqual(['B', 'b']);
  // Without a name, `upper` throws and `plain` returns undefined; `defineSlice` keeps the old
  // state in both cases.
  dispatch(nameChanged, {});
  expect([upper.read(), plain.read()]).toEqual(['B', 'b']);
  dispatch(nameChanged, { name: 'c' });
  expect([upper.read(), plain.read()]).toEqual(['C', 'c']);
});
