import './afterStart.ts'
import { isStarted } from './platform/app.phone'

isStarted()
