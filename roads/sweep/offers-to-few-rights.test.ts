import { offersTo } from './offers'

// She may see nearly everything and change hardly anything.
offersTo('tangli')
