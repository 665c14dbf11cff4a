import { cleanup } from '@testing-library/react';
import { afterEach, beforeAll } from 'vitest';
import { loadLanguage } from '@/app/base/texts/localeData';

beforeAll(() => loadLanguage('en'));
afterEach(cleanup);
