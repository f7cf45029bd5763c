import { act, renderHook, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { type ApiResult, fail, success } from '@/core/server/http';
import { store } from '@/core/store';
import { changeNetStatus } from '@/core/store/system';
import type { Report } from './description';
import { dataQuery, reportPart } from './shared/queries';
import { useReport } from './useReport';

test('on a phone that wakes up a report keeps its figures, and is read as soon as there is a network', async () => {
  const call = jest.fn(async (): Promise<ApiResult<string>> => success({ data: 'yesterday' }));
  const report: Report<object> = {
    title: 'loading_data',
    initialChoices: {},
    parts: [
      reportPart(
        dataQuery(call, () => ({})),
        () => [],
      ),
    ],
  };
  const filter = { from: '', to: '', places: [], text: '', choices: {} };
  const { result } = renderHook(() => useReport(report, filter, { headquarters: true, rights: {} }));
  const expectRequest = (phase: string, answer: string) =>
    waitFor(() => expect(result.current[0].requests).toMatchObject([{ phase, shown: { answer } }]), { timeout: 3000 });
  await expectRequest('end', 'yesterday');
  call.mockResolvedValue(fail({ lost: true }));
  act(() => void store.dispatch(changeNetStatus(false)));
  AppState.currentState = 'active';
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 8 * 3_600_000);
  act(() => jest.mocked(AppState.addEventListener).mock.lastCall?.[1]('active'));
  await expectRequest('failed', 'yesterday');
  call.mockResolvedValue(success({ data: 'today' }));
  act(() => void store.dispatch(changeNetStatus(true)));
  await expectRequest('end', 'today');
  clock.mockRestore();
});
