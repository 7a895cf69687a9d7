import { position } from '../../platform/position';
import { log } from '../../platform/log';
import type { Resource } from './resource';

type Place = Pick<
  Resource,
  | 'controls'
  | 'selectedFacility'
  | 'geoIntervalTime'
  | 'geoInterval'
  | 'allow'
  | 'isLocating'
  | 'label'
  | 'showError'
>;

/**
 * Starts the repeated check for a user who may work only near their facility, and ends it for all others. Done once it
 * is known whether they may work here.
 */
export async function checkLocation(place: Place): Promise<void> {
  stopLocation(place);
  const restricted = place.controls?.geoRestriction === 'Y';
  place.allow = !restricted;
  place.isLocating = false;
  if (!restricted || !place.selectedFacility?.geolocation || !place.selectedFacility.geoRadius) return;
  place.geoInterval = setInterval(() => void readLocation(place), place.geoIntervalTime * 60_000);
  place.isLocating = true;
  await readLocation(place);
}

export function stopLocation(place: Pick<Place, 'geoInterval'>): void {
  clearInterval(place.geoInterval);
  place.geoInterval = undefined;
}

/** Reads the phone's position once and allows or blocks work at the facility selected by then. */
export async function readLocation(place: Place): Promise<void> {
  const check = place.geoInterval;
  // Another facility's check, or signing out, has taken the place of this one.
  const isOver = () => check !== place.geoInterval;
  try {
    const { latitude, longitude } = await position.read();
    if (isOver()) return;
    place.isLocating = false;
    const { geolocation = '', geoRadius = 0, geoRadiusUom } = place.selectedFacility ?? {};
    const [lat, lon] = geolocation.split(',');
    if (lat?.trim() && lon?.trim()) {
      place.allow = distanceAllowed(latitude, longitude, lat, lon, geoRadius, geoRadiusUom);
    }
  } catch (failure) {
    log('No position', failure);
    if (isOver()) return;
    place.isLocating = place.allow = false;
    place.showError(place.label('no_position_geo'));
  }
}

export function radians(degrees: number | string): number {
  return (Number(degrees) * Math.PI) / 180;
}

/** Whether two places lie within a distance ("km", else metres) of each other, on a sphere. */
export function distanceAllowed(
  lat1: number | string,
  lon1: number | string,
  lat2: number | string,
  lon2: number | string,
  distance: number,
  unit?: string,
): boolean {
  const dLat = radians(Number(lat2) - Number(lat1));
  const dLon = radians(Number(lon2) - Number(lon1));
  const a =
    Math.sin(dLat / 2) ** 2 + Math.cos(radians(lat1)) * Math.cos(radians(lat2)) * Math.sin(dLon / 2) ** 2;
  const kilometres = 6371 * 2 * Math.atan2(Math.sqrt(a), Math.sqrt(1 - a));
  return kilometres <= (unit === 'km' ? distance : distance / 1000);
}
