import { cleanup, configure } from '@testing-library/react';
import { afterEach, beforeAll } from 'vitest';
import { loadLanguage } from '@/app/base/texts/localeData';

// Tests run beside builds: what a person would wait for may take a little longer.
configure({ asyncUtilTimeout: 5000 });

beforeAll(() => loadLanguage('en'));
afterEach(cleanup);
