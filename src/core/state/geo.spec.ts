import { position } from '../../platform/position';
import { checkLocation, distanceAllowed } from './geo';

it.each([
  ['within the radius in metres', 0.001, 500, undefined, true],
  ['beyond the radius in kilometres', 0.001, 0.1, 'km', false],
  ['2 km are 2000 m', 0.0179, 2000, 'm', true],
  ['2 km', 0.0179, 2, 'km', true],
  ['just beyond 2 km', 0.0181, 2, 'km', false],
])('%s', (_, longitude, distance, unit, allowed) => {
  expect(distanceAllowed(0, longitude, '0', '0', distance, unit)).toBe(allowed);
});

describe('the check of a user who may work only near their facility', () => {
  afterEach(() => void vi.useRealTimers());

  const near = { fId: 1, name: 'Near', geolocation: '25.0,51.0', geoRadius: 500 };
  const far = { ...near, fId: 2, name: 'Far', geolocation: '26.0,51.0' };
  const user = (facility: typeof near | { fId: number; name: string }) => ({
    controls: { geoRestriction: 'Y' },
    selectedFacility: facility,
    geoIntervalTime: 5,
    geoInterval: undefined,
    allow: true,
    isLocating: false,
    label: (key: string) => key,
    showError: vi.fn(),
  });

  it('runs at once and again after some minutes', async () => {
    vi.useFakeTimers();
    const read = vi.spyOn(position, 'read').mockResolvedValue({ latitude: 25, longitude: 51 });
    const place = user(near);
    void checkLocation(place);
    expect(place).toMatchObject({ allow: false, isLocating: true });
    await vi.advanceTimersByTimeAsync(0);
    expect(place).toMatchObject({ allow: true, isLocating: false });
    read.mockRejectedValue(new Error('refused'));
    await vi.advanceTimersByTimeAsync(5 * 60_000);
    expect(place.allow).toBe(false);
    expect(place.showError).toHaveBeenCalledWith('no_position_geo');
  });

  it('counts only for the facility chosen last', async () => {
    vi.useFakeTimers();
    const readings: ((reading: { latitude: number; longitude: number }) => void)[] = [];
    vi.spyOn(position, 'read').mockImplementation(() => new Promise((done) => readings.push(done)));
    const place = user(far);
    void checkLocation(place);
    place.selectedFacility = near;
    void checkLocation(place);
    readings[1]!({ latitude: 25, longitude: 51 });
    readings[0]!({ latitude: 26, longitude: 51 });
    await vi.advanceTimersByTimeAsync(0);
    expect(place.allow).toBe(true);
  });

  it('blocks at a facility whose place is unknown', () => {
    const read = vi.spyOn(position, 'read').mockClear();
    const place = user({ fId: 3, name: 'Nowhere' });
    void checkLocation(place);
    expect(place).toMatchObject({ allow: false, isLocating: false });
    expect(read).not.toHaveBeenCalled();
  });
});
