import { cleanup, configure } from '@testing-library/react';
import { afterEach, beforeAll } from 'vitest';
import { dispatch } from '@/app/base/store/store';
import { createAppLangInfo } from '@/app/base/texts/createAppLangInfo';
import { LANGUAGE_LOADED } from '@/app/base/texts/localeData';

// Tests run beside builds: what a person would wait for may take a little longer.
configure({ asyncUtilTimeout: 5000 });

beforeAll(async () => dispatch(LANGUAGE_LOADED, await createAppLangInfo('en')));
afterEach(cleanup);
